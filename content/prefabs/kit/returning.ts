// The seven daily rewards for a player who returns after a long absence.
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, press } from './buttons';
import { lowered } from './cardPage';
import { lookUp } from './cells';
import { tag } from './marks';
import { type Frame, icon, inline, picture } from './picture';
import { within } from './place';
import { text, type } from './text';
import { dialog } from './view';

const WIDTH = 702;
const HEIGHT = 940;
const at = within(WIDTH, HEIGHT);

/** One reward of a day. The node "icon" is its picture, "label" is its amount. */
export const dayReward = (shown: Frame | undefined, amount: string): NodeDraft => {
  const children = [
    icon('icon', 84, { at: [0, 6] }, shown),
    text('label', amount, { ...type.amount, size: 28, at: [0, -32], active: Boolean(amount) }),
  ];
  return node('reward_item', { size: [88, 92] }, [lookUp(children)], children);
};

export type Day = 'taken' | 'today' | 'later';

function day(index: number, state: Day, rewards: readonly NodeDraft[]): NodeDraft {
  const last = index === 6;
  const size = last ? ([618, 164] as const) : ([196, 206] as const);
  const place = last ? at(351, 682) : at(141 + 211 * (index % 3), 254 + 220 * Math.floor(index / 3));
  const now = state === 'today';
  const top = size[1] / 2 - 8;
  const children = [
    node(
      'animation',
      { size },
      [],
      [
        picture('ani_bg', 'glow', { size: [size[0] + 110, size[1] + 110], active: now }, { tint: color.gold3 }),
        picture('bg', 'card', { size, active: !now }),
        picture('bg_selected', 'card-ready', { size, active: now }),
        inline('reward_layout', last ? 22 : 2, { at: [0, -6] }, rewards),
        node(
          'signined_mask',
          { size, active: state === 'taken' },
          [],
          [
            picture('veil', 'round', { size: [size[0] - 8, size[1] - 14], at: [0, 3] }, { tint: color.milk1 }),
            picture('tick', 'check', { size: [80, 80], at: [0, -4] }),
          ],
        ),
        tag('day_label', `第 ${index + 1} 天`, { width: 118, at: [0, top], active: !now }),
        tag('today', '今天', { width: 118, color: 'mint', at: [0, top], active: now }),
      ],
    ),
    node('button', { size }, [press()]),
  ];
  return node(`sigin_item${index}`, { size, at: place }, [lookUp(children)], children);
}

export function returning(name: string, today: number, rewards: readonly (readonly NodeDraft[])[] = []): NodeDraft {
  const house = icon('house', 232, { at: at(248, -110) }, 'home');
  const host = node('host', { at: at(462, 10), scale: 1.12 }, [
    part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
  ]);
  return lowered(
    dialog(
      name,
      {
        title: '欢迎回家',
        height: HEIGHT,
        width: WIDTH,
        behind: [picture('warmth', 'glow', { size: [900, 620], at: at(351, -60) }, { tint: 0xffd27a }), house, host],
        options: { hideWhenClickMask: false, destroyWhenClose: true },
        assets: { prefabs: [asset('prefab', 'remote/returning/reward_item')] },
      },
      [
        text('tip_label', '灯一直给你留着，点今天的礼物', { ...type.body, size: 28, at: at(351, 100), width: 600 }),
        ...[0, 1, 2, 3, 4, 5, 6].map((index) =>
          day(index, index < today ? 'taken' : index === today ? 'today' : 'later', rewards[index] ?? []),
        ),
        button('take_btn', '收下', { size: 'L', width: 360, at: at(351, 846) }),
        text('taken_label', '今天的礼物收好啦', {
          ...type.body,
          size: 28,
          at: at(351, 846),
          width: 600,
          active: false,
        }),
      ],
    ),
    110,
  );
}
