// One level of the season pass: a star on the way, a free gift and a golden one.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { type Draft, node, of, type Place, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { color } from '#framework/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { RewardImage } from '#shell/rewards/RewardImage';
import { button } from '../../../../kit/buttons';
import { cardArt, prefabsOf } from '../../../../kit/cardScreens';
import { template } from '../../../../kit/cards';
import { icon, picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { named } from '../../../../kit/view';

const FOLDER = 'remote/-passcard/cardbattlepass/prefab';
export const PASS_ROW = [702, 152] as const;
/** The middles of the way, the free gifts and the golden ones. */
export const LANES = [-286, -82, 192] as const;
const CELL = { normal: [190, 132], high: [300, 132] } as const;

export interface PassGift {
  readonly shown: readonly (readonly [AssetRef, number])[];
  readonly state: 'locked' | 'ready' | 'done';
}

/** Locked, ready or done; code makes the pictures and amounts of what the tables say. */
function gift(track: 'normal' | 'high', { shown, state }: PassGift = { shown: [], state: 'locked' }): Draft {
  const size = CELL[track];
  const [width, height] = size;
  const step = shown.length > 1 ? 96 : 0;
  const beside = (gap: number) =>
    part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: gap });
  const children = [
    cardArt.picture('lightSprite', 'halo', { at: [0, 6], size: [150, 150], active: state === 'ready' }),
    node(
      'reward',
      { at: [0, 8] },
      [beside(10)],
      shown.map(([frame], i) => node(`gift_${i + 1}`, { size: [86, 86] }, [part(Sprite, { spriteFrame: frame })])),
    ),
    node(
      'label',
      { at: [0, 0] },
      [],
      shown.flatMap(([, amount], i) =>
        amount > 1
          ? [
              text('count', `x${amount}`, {
                ...type.amount,
                size: 28,
                at: [(i - (shown.length - 1) / 2) * step + 26, -14],
              }),
            ]
          : [],
      ),
    ),
    node('mask', { size: [width - 8, height - 14], at: [0, 3], active: state === 'done' }, [
      sprite('round', { size: [width - 8, height - 14] }, { tint: color.milk1 }),
      part(Opacity, { opacity: 165 }),
    ]),
    picture('done', 'check', { at: [0, 4], scale: 1.5, active: state === 'done' }),
    icon('lock', 44, { at: [width / 2 - 20, height / 2 - 20], active: state === 'locked' }, 'lock'),
    node('vfx', { size, active: false }),
    button('claim_btn', '领取', {
      size: 'S',
      width: 128,
      touch: [170, 120],
      at: [0, 10 - height / 2],
      active: state === 'ready',
    }),
  ];
  const where: Place = { at: [LANES[track === 'high' ? 2 : 1], 0], size };
  return node(
    track,
    where,
    [
      sprite(track === 'high' ? 'reward-gold' : 'reward', where),
      part(NodeHolder, { nodes: named(children) }),
      part(AssetHolder, { prefabs: prefabsOf(FOLDER, ['rewardImg', 'pass_label']) }),
    ],
    children,
  );
}

export interface PassRowLook {
  readonly level?: number;
  readonly reached?: boolean;
  readonly current?: boolean;
  /** Of the way to the next star. */
  readonly progress?: number;
  readonly last?: boolean;
  readonly normal?: PassGift;
  readonly high?: PassGift;
}

export function passRow(name: string, look: PassRowLook = {}, place: Place = {}): Draft {
  const { level = 1, reached = false, current = false, progress = 0, last = false } = look;
  const x = LANES[0];
  const way = { anchor: [0.5, 1], size: [26, PASS_ROW[1]] } as const;
  const fill = node('fill', way, [sprite('round', way, { tint: 0xffb128 })]);
  const children = [
    node(
      'bg',
      { size: PASS_ROW },
      [],
      [
        picture('light', 'round', { size: [694, 146], active: current }, { tint: 0xffe9a8 }),
        node(
          'progress',
          { at: [x, 0], active: !last },
          [part(ProgressBar, { barSprite: of(fill, Sprite), vertical: true, progress })],
          [node('track', way, [sprite('round', way, { tint: color.milk4 })]), fill],
        ),
        picture('doing', 'medal-blue', { at: [x, 0], size: [86, 86], active: !reached }),
        picture('done_ring', 'glow', { at: [x, 0], size: [150, 150], active: current }, { tint: color.gold3 }),
        picture('done', 'medal-gold', { at: [x, 0], size: [94, 94], active: reached }),
        text('level_label', String(level), { ...type.number, size: 36, on: reached ? 'gold' : 'blue', at: [x, 2] }),
        picture('gou', 'check', { at: [x + 34, 34], active: false }),
        gift('normal', look.normal),
        gift('high', look.high),
        node('sell_hint', { active: false }),
        node('unlock_btn', { active: false }),
        node('row_mask', { size: PASS_ROW, active: false }),
      ],
    ),
  ];
  return node(name, { ...place, size: PASS_ROW }, [part(NodeHolder, { nodes: named(children) })], children);
}

const image = icon('image', 86);
export default {
  item: passRow('item'),
  rewardImg: node('rewardImg', { size: [86, 86] }, [part(RewardImage, { image: of(image, Sprite) })], [image]),
  pass_label: template('pass_label', [86, 40], [text('label', 'x2', { ...type.amount, size: 28, at: [26, -14] })]),
};
