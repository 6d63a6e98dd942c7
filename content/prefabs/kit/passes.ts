import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { REWARD_SIZE, rewardPosition } from '#pass/screen/rewardPosition';
import { artOf } from './art';
import { press, priceButton } from './buttons';
import { tag } from './marks';
import { icon, picture, sprite } from './picture';
import { text, type } from './text';
import { named } from './view';

const art = artOf('remote/-passCard/trail/textures/pass');

export const LEVEL_ROW = { width: 726, height: 148 } as const;
const MARK_X = -311;
const MIDDLE_Y = -LEVEL_ROW.height / 2;

interface Tracks {
  /** x positions of the middle of each track. */
  readonly at: readonly number[];
  readonly width: number;
  readonly cell: readonly [width: number, height: number];
}
/** Positions and sizes for a pass with three tracks. */
export const threeTracks: Tracks = { at: [-157, 48, 253], width: 200, cell: [176, 124] };
export const twoTracks: Tracks = { at: [-106, 202], width: 302, cell: [268, 124] };

const grounds = {
  even: [0xfffaf0, 0xf0f1ff, 0xfff6d2],
  odd: [0xfff2de, 0xe3e6ff, 0xffedb4],
} as const;

/** The coloured stripes behind a row. */
export const rowGround = (name: string, shade: keyof typeof grounds, tracks = threeTracks): NodeDraft =>
  node(
    name,
    { size: [LEVEL_ROW.width, LEVEL_ROW.height] },
    [],
    tracks.at.map((x, i) => {
      const tint = grounds[shade][tracks.at.length === 2 && i ? 2 : i];
      return picture(
        `lane_${i + 1}`,
        'white',
        { at: [x, 0], size: [tracks.width, LEVEL_ROW.height] },
        tint === undefined ? {} : { tint },
      );
    }),
  );

export type Gift = { readonly icon: ReturnType<typeof art.frame>; readonly amount?: number };
export type GiftState = 'locked' | 'waiting' | 'ready' | 'done';

export interface GiftCell {
  /** Example data. In the game, code fills the cell from the tables. */
  readonly gifts?: readonly Gift[];
  readonly state?: GiftState;
}

/** Maximum number of rewards of a level on one track. */
const MAX_REWARDS = 3;

/** The space for one reward in a cell. A single reward is large, several rewards are smaller. */
function giftSlot(index: number, gifts: readonly Gift[], cellWidth: number): NodeDraft {
  const gift = gifts[index];
  const { x, scale, amountPosition: amount, amountScale: words } = rewardPosition(index, gifts.length, cellWidth);
  const label = gift?.amount && gift.amount > 1 ? `×${gift.amount}` : '';
  return node(
    `gift_${index + 1}`,
    { at: [x, 4], scale, active: gift !== undefined },
    [],
    [
      node('picture', { size: [REWARD_SIZE, REWARD_SIZE] }, [part(Sprite, gift ? { spriteFrame: gift.icon } : {})]),
      text('amount', label, { ...type.amount, size: 28, at: [amount.x, amount.y], scale: words }),
    ],
  );
}

const faces = { normal: 'gift', middle: 'gift-silver', high: 'gift-gold' } as const;

const CLAIM_BUTTON = { size: [118, 64], rise: 4 } as const;

/**
 * The button overlaps the lower edge of the cell. Its touch area covers the whole cell and the space below, so that a
 * tap anywhere on the cell claims the reward.
 */
const claimButton = ([width, height]: Tracks['cell'], active: boolean): NodeDraft =>
  node(
    'claim_btn',
    {
      size: [width, LEVEL_ROW.height],
      anchor: [0.5, 1 - (height - CLAIM_BUTTON.rise) / LEVEL_ROW.height],
      at: [0, CLAIM_BUTTON.rise - height / 2],
      active,
    },
    [press()],
    [
      node(
        'face',
        { size: CLAIM_BUTTON.size, scale: 0.82 },
        [sprite('btn-green-s', CLAIM_BUTTON)],
        [text('label', '领取', { ...type.name, size: 26, on: 'green', at: [0, 5] })],
      ),
    ],
  );

/** The rewards of one track at one level. */
export function giftCell(
  track: keyof typeof faces,
  place: NodeProps,
  { gifts = [], state = 'waiting' }: GiftCell = {},
  tracks = threeTracks,
) {
  const { cell } = tracks;
  const [width, height] = cell;
  const slots = Array.from({ length: MAX_REWARDS }, (_, i) => giftSlot(i, gifts, width));
  const children = [
    art.picture('ready', 'gift-ready', { size: cell, active: state === 'ready' }),
    art.picture('lightSprite', 'halo', { size: [112, 112], at: [0, 4], active: state === 'ready' }),
    node('reward', { size: cell }, [], slots),
    node('mask', { size: [width - 8, height - 14], at: [0, 3], active: state === 'done' }, [
      ...picture('', 'round', { size: [width - 8, height - 14] }, { tint: color.milk1 }).parts,
      part(Opacity, { opacity: 150 }),
    ]),
    picture('done', 'check', { at: [width / 2 - 24, height / 2 - 20], scale: 1.15, active: state === 'done' }),
    // The free track shows no lock, because the player does not have to buy it.
    icon(
      'lock',
      44,
      { at: [20 - width / 2, height / 2 - 18], active: state === 'locked' },
      track === 'normal' ? undefined : 'lock',
    ),
    node('vfx', { size: cell, active: false }),
    claimButton(cell, state === 'ready'),
  ];
  const where = { ...place, size: cell };
  return node(
    track,
    where,
    [
      art.sprite(tracks === twoTracks && track === 'middle' ? 'gift-gold' : faces[track], where),
      part(NodeHolder, { nodes: named(children) }),
    ],
    children,
  );
}

/** The button with which the player can buy a level for diamonds. It shows the price. */
export const levelPrice = (place: NodeProps): NodeDraft =>
  node(
    'unlock_btn',
    { ...place, size: [92, 44], touch: [96, 88] },
    priceButton('', '', { size: 'S', color: 'blue' }).parts,
    [
      icon('icon', 30, { at: [-24, 4] }, 'res_2'),
      text('price', '300', { ...type.number, size: 24, on: 'blue', at: [14, 4] }),
    ],
  );

export interface RowLook {
  readonly level?: number;
  readonly reached?: boolean;
  /** Progress to the next level, from 0 to 1. */
  readonly progress?: number;
  readonly current?: boolean;
  readonly unlockable?: boolean;
  readonly last?: boolean;
  readonly normal?: GiftCell;
  readonly middle?: GiftCell;
  readonly high?: GiftCell;
  readonly tracks?: Tracks;
}

/** The row of one level. Its origin is the middle of its upper edge. */
export function levelRow(name: string, look: RowLook = {}, place: NodeProps = {}): NodeDraft {
  const {
    level = 1,
    reached = false,
    progress = 0,
    current = false,
    unlockable = false,
    last = false,
    tracks = threeTracks,
  } = look;
  const fill = art.picture('bar', 'vine', { anchor: [0.5, 1], size: [24, LEVEL_ROW.height] });
  const stem = node(
    'progress',
    { at: [MARK_X, MIDDLE_Y], active: !last },
    [part(ProgressBar, { barSprite: componentOf(fill, Sprite), vertical: true, progress })],
    [art.picture('stem', 'stem', { anchor: [0.5, 1], size: [24, LEVEL_ROW.height] }), fill],
  );
  const leaves = node(
    'leaves',
    { at: [MARK_X, MIDDLE_Y - 74], active: progress > 0.6 },
    [],
    [
      art.picture('leaf_1', 'leaf', { at: [26, 4], angle: 24 }),
      art.picture('leaf_2', 'leaf', { at: [-26, -10], angle: -24, scale: [-1, 1] }),
    ],
  );
  const number = text('level_label', String(level), {
    ...type.number,
    size: 30,
    color: reached ? color.gold9 : color.ink5,
    at: [MARK_X, MIDDLE_Y + 2],
  });
  const veil = node('mask', { at: [48, MIDDLE_Y], size: [614, LEVEL_ROW.height], active: false });
  const body = [
    art.picture('light', 'light', { at: [48, MIDDLE_Y], size: [632, LEVEL_ROW.height - 2], active: current }),
    stem,
    leaves,
    art.picture('doing', 'bud', { at: [MARK_X, MIDDLE_Y], active: !reached }),
    art.picture('done', 'bloom', { at: [MARK_X, MIDDLE_Y], scale: current ? 1.14 : 1, active: reached }),
    number,
    ...tracks.at.map((x, i) => {
      const track = (['normal', 'middle', 'high'] as const)[i] ?? 'normal';
      return giftCell(track, { at: [x, MIDDLE_Y] }, look[track], tracks);
    }),
    veil,
    picture('gou', 'check', { at: [MARK_X + 30, MIDDLE_Y + 30], active: false }),
    levelPrice({ at: [MARK_X, MIDDLE_Y - 52], active: unlockable }),
    tag('sell_hint', '直达', { at: [MARK_X, MIDDLE_Y + 54], width: 84, active: unlockable }),
  ];
  const bg = node('bg', {}, [], body);
  return node(
    name,
    { ...place, anchor: [0.5, 1], size: [LEVEL_ROW.width, LEVEL_ROW.height] },
    // The cells contain nodes named "mask", too, and code finds only one node for each name. So the row's own "mask"
    // must be the first in this list.
    [part(NodeHolder, { nodes: named([veil, bg]) })],
    [bg],
  );
}
