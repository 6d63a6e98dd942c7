// The screen of a pass: a flower for each level along a vine, and beside it what the three tracks pay.
// Every pass is made of these parts; it chooses its colours and words.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { asset, type Draft, node, of, type Place, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { GIFT, giftPlace } from '#pass/screen/giftPlace';
import { artOf } from './art';
import { progressBar } from './bars';
import { button, helpButton, press, roundButton } from './buttons';
import { redDot, tag } from './marks';
import { ribbon } from './panels';
import { clock } from './people';
import { icon, picture } from './picture';
import { text, type } from './text';
import { named, screen, type ViewSettings } from './view';

const art = artOf('remote/-passCard/trail/textures/pass');

/** Of a row, and where its columns stand. */
export const ROW = { width: 726, height: 148 } as const;
const VINE = -311;
const MIDDLE = -ROW.height / 2;

interface Lanes {
  /** Their middles. */
  readonly at: readonly number[];
  readonly width: number;
  readonly cell: readonly [width: number, height: number];
}
/** Most passes have three tracks, some only two. */
export const three: Lanes = { at: [-157, 48, 253], width: 200, cell: [176, 124] };
export const two: Lanes = { at: [-106, 202], width: 302, cell: [268, 124] };

const grounds = {
  even: [0xfffaf0, 0xf0f1ff, 0xfff6d2],
  odd: [0xfff2de, 0xe3e6ff, 0xffedb4],
} as const;

/** The stripe behind a row; code lays one for each row, and one more below the last. */
export const rowGround = (name: string, shade: keyof typeof grounds, lanes = three): Draft =>
  node(
    name,
    { size: [ROW.width, ROW.height] },
    [],
    lanes.at.map((x, i) => {
      const tint = grounds[shade][lanes.at.length === 2 && i ? 2 : i];
      return picture(
        `lane_${i + 1}`,
        'white',
        { at: [x, 0], size: [lanes.width, ROW.height] },
        tint === undefined ? {} : { tint },
      );
    }),
  );

export type Gift = { readonly icon: ReturnType<typeof art.frame>; readonly amount?: number };
export type GiftState = 'locked' | 'waiting' | 'ready' | 'done';

export interface GiftCell {
  /** What a picture of the screen shows; code makes the same of the tables. */
  readonly gifts?: readonly Gift[];
  readonly state?: GiftState;
}

/** A level pays at most so many things on a track. */
const SLOTS = 3;

/** Alone a thing is large, several share the cell: code places them by `giftPlace`, too. */
function giftSlot(index: number, gifts: readonly Gift[], cellWidth: number): Draft {
  const gift = gifts[index];
  const { x, scale, amount } = giftPlace(index, gifts.length, cellWidth);
  const words = gift?.amount && gift.amount > 1 ? `×${gift.amount}` : '';
  return node(
    `gift_${index + 1}`,
    { at: [x, 4], scale, active: gift !== undefined },
    [],
    [
      node('picture', { size: [GIFT, GIFT] }, [part(Sprite, gift ? { spriteFrame: gift.icon } : {})]),
      text('amount', words, { ...type.amount, size: 28, at: [amount.x, amount.y] }),
    ],
  );
}

const faces = { normal: 'gift', middle: 'gift-silver', high: 'gift-gold' } as const;

/** A reward of one track at one level: locked, to be claimed, or claimed. */
export function giftCell(
  track: keyof typeof faces,
  place: Place,
  { gifts = [], state = 'waiting' }: GiftCell = {},
  lanes = three,
) {
  const { cell } = lanes;
  const [width, height] = cell;
  const slots = Array.from({ length: SLOTS }, (_, i) => giftSlot(i, gifts, width));
  const children = [
    art.picture('ready', 'gift-ready', { size: cell, active: state === 'ready' }),
    art.picture('lightSprite', 'halo', { size: [112, 112], at: [0, 4], active: state === 'ready' }),
    node('reward', { size: cell }, [], slots),
    node('mask', { size: [width - 8, height - 14], at: [0, 3], active: state === 'done' }, [
      ...picture('', 'round', { size: [width - 8, height - 14] }, { tint: color.milk1 }).parts,
      part(Opacity, { opacity: 150 }),
    ]),
    picture('done', 'check', { at: [width / 2 - 24, height / 2 - 20], scale: 1.15, active: state === 'done' }),
    // What is free is never locked, only not reached yet.
    icon(
      'lock',
      44,
      { at: [20 - width / 2, height / 2 - 18], active: state === 'locked' },
      track === 'normal' ? undefined : 'lock',
    ),
    node('vfx', { size: cell, active: false }),
    button('claim_btn', '领取', {
      size: 'S',
      width: 118,
      scale: 0.82,
      touch: [140, 110],
      at: [0, 4 - height / 2],
      active: state === 'ready',
    }),
  ];
  const where = { ...place, size: cell };
  return node(
    track,
    where,
    [
      art.sprite(lanes === two && track === 'middle' ? 'gift-gold' : faces[track], where),
      part(NodeHolder, { nodes: named(children) }),
    ],
    children,
  );
}

export interface RowLook {
  readonly level?: number;
  readonly reached?: boolean;
  /** Of the way to the next flower. */
  readonly progress?: number;
  readonly current?: boolean;
  readonly unlockable?: boolean;
  readonly last?: boolean;
  readonly normal?: GiftCell;
  readonly middle?: GiftCell;
  readonly high?: GiftCell;
  readonly lanes?: Lanes;
}

/** One level; its origin is the middle of its upper edge. */
export function levelRow(name: string, look: RowLook = {}, place: Place = {}): Draft {
  const {
    level = 1,
    reached = false,
    progress = 0,
    current = false,
    unlockable = false,
    last = false,
    lanes = three,
  } = look;
  const fill = art.picture('bar', 'vine', { anchor: [0.5, 1], size: [24, ROW.height] });
  const stem = node(
    'progress',
    { at: [VINE, MIDDLE], active: !last },
    [part(ProgressBar, { barSprite: of(fill, Sprite), vertical: true, progress })],
    [art.picture('stem', 'stem', { anchor: [0.5, 1], size: [24, ROW.height] }), fill],
  );
  const leaves = node(
    'leaves',
    { at: [VINE, MIDDLE - 74], active: progress > 0.6 },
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
    at: [VINE, MIDDLE + 2],
  });
  const unlock = node(
    'unlock_btn',
    { at: [VINE, MIDDLE - 52], size: [92, 44], touch: [96, 88], active: unlockable },
    [...button('', '', { size: 'S', color: 'blue' }).parts.slice(0, 1), press()],
    [
      icon('icon', 30, { at: [-24, 4] }, 'res_2'),
      text('price', '300', { ...type.number, size: 24, on: 'blue', at: [14, 4] }),
    ],
  );
  // Over the rewards of levels that are still far.
  const veil = node('mask', { at: [48, MIDDLE], size: [614, ROW.height], active: false });
  const body = [
    art.picture('light', 'light', { at: [48, MIDDLE], size: [632, ROW.height - 2], active: current }),
    stem,
    leaves,
    art.picture('doing', 'bud', { at: [VINE, MIDDLE], active: !reached }),
    art.picture('done', 'bloom', { at: [VINE, MIDDLE], scale: current ? 1.14 : 1, active: reached }),
    number,
    ...lanes.at.map((x, i) => {
      const track = (['normal', 'middle', 'high'] as const)[i] ?? 'normal';
      return giftCell(track, { at: [x, MIDDLE] }, look[track], lanes);
    }),
    veil,
    picture('gou', 'check', { at: [VINE + 30, MIDDLE + 30], active: false }),
    unlock,
  ];
  const bg = node('bg', {}, [], body);
  return node(
    name,
    { ...place, anchor: [0.5, 1], size: [ROW.width, ROW.height] },
    // The row's own nodes come before those of its cells.
    [part(NodeHolder, { nodes: named([veil, bg]) })],
    [bg],
  );
}

export interface PassScreen extends ViewSettings {
  readonly title: string;
  /** Behind everything; white squares lie on it. */
  readonly host: string;
  /** What is collected. */
  readonly points: ReturnType<typeof art.frame>;
  readonly prices: readonly [middle: string, high: string];
  readonly names: readonly [normal: string, middle: string, high: string];
  /** What a picture of the screen shows. */
  readonly shown?: {
    readonly time?: string;
    readonly level?: number;
    readonly has?: number;
    readonly needs?: number;
    readonly next?: Gift;
    readonly rows?: readonly Draft[];
    readonly claims?: number;
    /** How far the list was drawn up. */
    readonly scrolled?: number;
  };
}

const wide = (left: number, top: number, bottom: number) => part(Widget, { left, right: left, top, bottom });

/** Name of the track, its card and its price; the whole head is the button. */
function trackHead(index: 1 | 2, name: string, price: string): Draft {
  const [button_, layout, paid, face, card] =
    index === 1
      ? (['middle_pay_btn', 'middle_layout', 'middle_paied_label', 'head-silver', 'ticket-silver'] as const)
      : (['pay_btn', 'high_layout', 'paied_label', 'head-gold', 'ticket-gold'] as const);
  const size = [three.width, 104] as const;
  const outline = index === 1 ? 'plum' : 'gold';
  return node(
    button_,
    { at: [three.at[index] ?? 0, 0], size },
    [art.sprite(face, { size }), press()],
    [
      art.picture(index === 1 ? 'middle_spine' : 'high_spine', card, { at: [-60, 8], scale: 0.86 }),
      text('name', name, { ...type.name, on: outline, at: [30, 24], width: 108 }),
      node(
        layout,
        { at: [30, -16], size: [104, 44] },
        [...picture('', 'pill', { size: [104, 44] }).parts],
        [text('price', price, { ...type.number, size: 28, color: color.ink9, at: [0, 2] })],
      ),
      text(paid, '已开通', { ...type.name, size: 24, on: outline, at: [30, -16], active: false }),
    ],
  );
}

/** The whole screen; code fills "scroll_view" with the levels. */
export function passScreen(name: string, look: PassScreen): Draft {
  const { title, host, points, prices, names, shown = {}, ...settings } = look;
  const { time = '', level = 1, has = 0, needs = 1, next, rows = [], claims = 0, scrolled = 0 } = shown;
  const header = node(
    'header',
    { at: [0, 667], size: [750, 0] },
    [part(Widget, { top: 0, horizontalCenter: 0 })],
    [
      node('host', { at: [-232, -262], scale: 0.92 }, [
        part(Skeleton, { data: asset('spine', host), defaultAnimation: 'NormalIdle1' }),
      ]),
      ribbon('title', title, { at: [0, -80], width: 420 }),
      clock('clock', '已结束', { at: [0, -164], scale: 1 }),
      roundButton('close_btn', 'sign-back', { at: [-315, -62] }),
      helpButton('icon_rule', { at: [315, -62] }),
      roundButton('rank$Button', 'trophy', { color: 'gold', at: [315, -158], side: 80 }),
    ],
  );
  const label = time ? header.children.find((child) => child.data.name === 'clock') : undefined;
  if (label) retext(label, 'time_label', time);
  const nextGift = node(
    'next_gift',
    { at: [258, 16] },
    [],
    [
      art.picture('halo', 'halo', { size: [236, 236] }),
      art.picture('cell', 'gift-gold', { size: [140, 140] }),
      node('next_icon', { at: [0, 4], size: [100, 100] }, [part(Sprite, next ? { spriteFrame: next.icon } : {})]),
      text('next_amount', next?.amount && next.amount > 1 ? `×${next.amount}` : '', { ...type.amount, at: [38, -42] }),
      tag('next_tag', '下一份', { at: [0, 74], width: 112 }),
    ],
  );
  const progress = node(
    'now',
    { at: [0, 353], size: [726, 148] },
    [...picture('', 'card', { size: [726, 148] }).parts, part(Widget, { top: 240, horizontalCenter: 0 })],
    [
      art.picture('flower', 'bloom', { at: [-284, 8], scale: 1.5 }),
      text('level_label', String(level), { ...type.number, size: 46, color: color.gold9, at: [-284, 12] }),
      inlineWords(level + 1, needs - has, points),
      progressBar('progress', {
        width: 372,
        height: 40,
        progress: has / needs,
        label: `${has}/${needs}`,
        labelName: 'exp_label',
        at: [-12, -24],
      }),
      nextGift,
    ],
  );
  const heads = node(
    'heads',
    { at: [0, 217], size: [726, 104] },
    [part(Widget, { top: 398, horizontalCenter: 0 })],
    [
      node(
        'free_head',
        { at: [three.at[0] ?? 0, 0], size: [three.width, 104] },
        [art.sprite('head-free', { size: [three.width, 104] })],
        [
          icon('gift', 76, { at: [-56, 6] }, 'gift'),
          text('name', names[0], { ...type.name, on: 'mint', at: [36, 6], width: 96 }),
        ],
      ),
      trackHead(1, names[1], prices[0]),
      trackHead(2, names[2], prices[1]),
    ],
  );
  const LIST = 1334 - 500;
  const size = [ROW.width, LIST] as const;
  const top = { anchor: [0.5, 1], at: [0, LIST / 2 + scrolled] } as const;
  const height = Math.max(LIST, rows.length * ROW.height + 150);
  const grounds = rows.map((_, i) =>
    node(`ground_${i}`, { at: [0, -ROW.height * (i + 0.5)] }, [], [rowGround('ground', i % 2 ? 'odd' : 'even')]),
  );
  const content = node('content', { ...top, size: [ROW.width, height] }, [], [...grounds, ...rows]);
  const list = node(
    'scroll_view',
    { at: [0, -250], size },
    [
      part(ScrollView, { content, horizontal: false, vertical: true }),
      part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
      part(Widget, { top: 500, bottom: 0, horizontalCenter: 0 }),
    ],
    [node('view', { size }, [part(StencilMask), wide(0, 0, 0)], [content])],
  );
  const foot = node(
    'foot',
    { at: [0, -667], size: [750, 0] },
    [part(Widget, { bottom: 0, horizontalCenter: 0 })],
    [
      art.picture('haze', 'haze', { at: [0, 100], size: [1100, 200] }),
      node(
        'getAllBtn_place',
        { at: [0, 84] },
        [],
        [
          button('getAllBtn', '全部领取', { size: 'L', width: 360, active: claims > 0 }),
          button('collectBtn', '去接单', { size: 'L', width: 360, active: claims === 0 }),
          redDot('claims', { at: [172, 46], active: claims > 0 }),
        ],
      ),
    ],
  );
  const back = node(
    'back',
    { size: [750, 1334] },
    [art.sprite('ground', { size: [750, 1334] }), wide(-200, -10, -10), part(BlockInput)],
    [],
  );
  const squares = node('squares', { size: [1100, 1700] }, [
    ...picture('', 'gingham-white', { size: [1100, 1700] }, { tiled: true }).parts,
    part(Opacity, { opacity: 120 }),
  ]);
  const children = [
    back,
    squares,
    node('safe_area', { size: [750, 1334] }, [part(SafeArea)], [header, list, heads, progress, foot]),
  ];
  return screen(name, { ...settings, options: { showSnapshot: true, destroyWhenClose: true } }, children);
}

const inlineWords = (level: number, missing: number, points: ReturnType<typeof art.frame>): Draft =>
  node(
    'goal',
    { at: [-198, 30] },
    [],
    [
      text('goal_label', `再得 ${missing} 枚，升到 ${level} 级`, {
        ...type.name,
        size: 26,
        align: 'left',
        at: [42, 0],
      }),
      node('goal_icon', { at: [16, 0], size: [44, 44] }, [part(Sprite, { spriteFrame: points })]),
    ],
  );

/** Other words for a label inside a part of the kit. */
export function retext(root: Draft, name: string, words: string): void {
  for (const child of root.children) {
    if (child.data.name === name) {
      for (const { fields } of child.parts) if ('text' in fields) Object.assign(fields, { text: words });
    }
    retext(child, name, words);
  }
}
