// One level of the season pass: a star on the way, a free gift and a golden one.
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { Draft, node, of, type Place, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { RewardImage } from '#shell/rewards/RewardImage';
import { prefabsOf } from '../../../../kit/cardScreens';
import { template } from '../../../../kit/cards';
import { type GiftCell, giftCell, ROW, two } from '../../../../kit/passes';
import { icon, picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { named } from '../../../../kit/view';

const FOLDER = 'remote/-passcard/cardbattlepass/prefab';
const SIZE = [ROW.width, ROW.height] as const;
const WAY = -311;

/** Code makes the pictures and amounts of what the tables say. */
const cell = (track: 'normal' | 'high', gifts: GiftCell | undefined): Draft => {
  const made = giftCell(track, { at: [two.at[track === 'high' ? 1 : 0] ?? 0, 0] }, gifts, two);
  const assets = part(AssetHolder, { prefabs: prefabsOf(FOLDER, ['rewardImg', 'pass_label']) });
  return new Draft(made.data, [...made.parts, assets], made.children);
};

export interface PassRowLook {
  readonly level?: number;
  readonly reached?: boolean;
  readonly current?: boolean;
  /** Of the way to the next star. */
  readonly progress?: number;
  readonly last?: boolean;
  readonly normal?: GiftCell;
  readonly high?: GiftCell;
}

export function passRow(name: string, look: PassRowLook = {}, place: Place = {}): Draft {
  const { level = 1, reached = false, current = false, progress = 0, last = false } = look;
  const way = { anchor: [0.5, 1], size: [22, ROW.height] } as const;
  const fill = node('fill', way, [sprite('white', way, { tint: 0xffb128 })]);
  const star = { at: [WAY, 0], size: [96, 96] } as const;
  const bg = node(
    'bg',
    { size: SIZE },
    [],
    [
      picture('light', 'round', { at: [48, 0], size: [622, 142], active: current }, { tint: 0xffe08a }),
      node(
        'progress',
        { at: [WAY, 0], active: !last },
        [part(ProgressBar, { barSprite: of(fill, Sprite), vertical: true, progress })],
        [node('track', way, [sprite('white', way, { tint: color.milk3 })]), fill],
      ),
      picture('doing', 'res_0', { ...star, active: !reached }, { grey: true }),
      picture('shine', 'glow', { at: [WAY, 0], size: [190, 190], active: current }, { tint: color.gold3 }),
      picture('done', 'res_0', { ...star, active: reached, scale: current ? 1.16 : 1 }),
      text('level_label', String(level), { ...type.number, size: 34, on: reached ? 'gold' : 'grey', at: [WAY, -3] }),
      picture('gou', 'check', { at: [WAY + 32, 32], active: false }),
      cell('normal', look.normal),
      cell('high', look.high),
      node('sell_hint', { active: false }),
      node('unlock_btn', { active: false }),
    ],
  );
  return node(name, { ...place, size: SIZE }, [part(NodeHolder, { nodes: named([bg]) })], [bg]);
}

const image = icon('image', 84);
export default {
  item: passRow('item'),
  rewardImg: node('rewardImg', { size: [84, 84] }, [part(RewardImage, { image: of(image, Sprite) })], [image]),
  pass_label: template('pass_label', [84, 40], [text('label', '×2', { ...type.amount, size: 28, at: [48, -20] })]),
};
