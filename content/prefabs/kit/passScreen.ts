// The page of a pass: the player's progress, the prices of the paid tracks, the levels with their rewards, and a large
// button.
import { BlockInput } from '#engine/components/BlockInput';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from './art';
import { squares } from './backdrop';
import { progressBar } from './bars';
import { button, helpButton, pay, roundButton } from './buttons';
import { redDot, tag } from './marks';
import { ribbon } from './panels';
import { type Gift, LEVEL_ROW, rowGround, threeTracks } from './passes';
import { clock } from './people';
import { icon, picture, sprite } from './picture';
import { text, type } from './text';
import { screen, type ViewSettings } from './view';

const art = artOf('remote/-passCard/trail/textures/pass');

type Colours = readonly [top: number, foot: number];
const PINK: Colours = [0xffc2d0, 0xee7fa4];

/** A background with a colour gradient from the top to the bottom of the screen. */
export const sky = ([top, foot]: Colours): NodeDraft =>
  node(
    'back',
    { size: [750, 1334] },
    [sprite('white', { size: [750, 1334] }, { tint: top }), fillParent(-200, -10, -10), part(BlockInput)],
    [
      node('rise', { size: [750, 1334] }, [
        art.sprite('rise', { size: [750, 1334] }, { tint: foot }),
        fillParent(0, 0, 0),
      ]),
    ],
  );

export interface PassScreen extends ViewSettings {
  readonly title: string;
  /** The character beside the title: the path of its spine animation, or a complete node. */
  readonly host?: string | NodeDraft;
  /** Colours of the background, at the top and at the bottom. */
  readonly colours?: Colours;
  /** Picture of the points that the player collects. */
  readonly points: ReturnType<typeof art.frame>;
  readonly prices: readonly [middle: string, high: string];
  readonly names: readonly [normal: string, middle: string, high: string];
  readonly counts?: boolean;
  /** Label of the button that opens the page where the player earns points. */
  readonly go?: string;
  /** Example data. */
  readonly shown?: {
    readonly time?: string;
    readonly level?: number;
    readonly has?: number;
    readonly needs?: number;
    readonly next?: Gift;
    readonly rows?: readonly NodeDraft[];
    readonly claims?: number;
    /** Distance by which the list is scrolled. */
    readonly scrolled?: number;
  };
}

const character = (spine: string): NodeDraft =>
  node('host', { at: [-232, -262], scale: 0.92 }, [
    part(Skeleton, { data: asset('spine', spine), defaultAnimation: 'NormalIdle1' }),
  ]);

const fillParent = (left: number, top: number, bottom: number) => part(Widget, { left, right: left, top, bottom });

/** The head of a paid track: its name, the picture of its card and its price. All of it is one button. */
function trackHead(index: 1 | 2, name: string, price: string): NodeDraft {
  const [button_, layout, paid, face, card] =
    index === 1
      ? (['middle_pay_btn', 'middle_layout', 'middle_paied_label', 'head-silver', 'ticket-silver'] as const)
      : (['pay_btn', 'high_layout', 'paied_label', 'head-gold', 'ticket-gold'] as const);
  const size = [threeTracks.width, 104] as const;
  const outline = index === 1 ? 'plum' : 'gold';
  return node(
    button_,
    { at: [threeTracks.at[index] ?? 0, 0], size },
    [art.sprite(face, { size }), pay()],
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

/** The parts of the page around its list of levels: title, progress, heads of the tracks, and the large button. */
export function passParts(look: PassScreen, hasHaze = true) {
  const { title, host, points, prices, names, counts = true, go = '去合成', colours = PINK, shown = {} } = look;
  const { time = '', level = 1, has = 0, needs = 1, next, claims = 0 } = shown;
  const header = node(
    'header',
    { at: [0, 667], size: [750, 0] },
    [part(Widget, { top: 0, horizontalCenter: 0 })],
    [
      ...(host ? [typeof host === 'string' ? character(host) : host] : []),
      ribbon('title', title, { at: [0, -80], width: 420 }),
      ...(counts ? [clock('clock', '已结束', { at: [0, -164], scale: 1 })] : []),
      roundButton('close_btn', 'sign-back', { at: [-315, -62] }),
      helpButton('icon_rule', { at: [315, -62] }),
      roundButton('rank$Button', 'trophy', { color: 'gold', at: [315, -158], side: 80 }),
    ],
  );
  const label = time ? header.children.find((child) => child.data.name === 'clock') : undefined;
  if (label) changeText(label, 'time_label', time);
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
      inlineWords(needs - has, points),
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
        { at: [threeTracks.at[0] ?? 0, 0], size: [threeTracks.width, 104] },
        [art.sprite('head-free', { size: [threeTracks.width, 104] })],
        [
          icon('gift', 76, { at: [-56, 6] }, 'gift'),
          text('name', names[0], { ...type.name, on: 'mint', at: [36, 6], width: 96 }),
        ],
      ),
      trackHead(1, names[1], prices[0]),
      trackHead(2, names[2], prices[1]),
    ],
  );
  const foot = node(
    'foot',
    { at: [0, -667], size: [750, 0] },
    [part(Widget, { bottom: 0, horizontalCenter: 0 })],
    [
      ...(hasHaze ? [art.picture('haze', 'rise', { at: [0, 100], size: [1100, 200] }, [], { tint: colours[1] })] : []),
      node(
        'getAllBtn_place',
        { at: [0, 84] },
        [],
        [
          button('getAllBtn', '全部领取', { size: 'L', width: 360, active: claims > 0 }),
          button('collectBtn', go, { size: 'L', width: 360, active: claims === 0 }),
          redDot('claims', { at: [172, 46], active: claims > 0 }),
        ],
      ),
    ],
  );
  return { header, progress, heads, foot };
}

/** The complete page of a pass with three tracks. Code adds the levels to "scroll_view". */
export function passScreen(name: string, look: PassScreen): NodeDraft {
  const { rows = [], scrolled = 0 } = look.shown ?? {};
  const { header, progress, heads, foot } = passParts(look);
  const LIST_HEIGHT = 1334 - 500;
  const size = [LEVEL_ROW.width, LIST_HEIGHT] as const;
  const top = { anchor: [0.5, 1], at: [0, LIST_HEIGHT / 2 + scrolled] } as const;
  const height = Math.max(LIST_HEIGHT, rows.length * LEVEL_ROW.height + 150);
  const grounds = rows.map((_, i) =>
    node(`ground_${i}`, { at: [0, -LEVEL_ROW.height * (i + 0.5)] }, [], [rowGround('ground', i % 2 ? 'odd' : 'even')]),
  );
  const content = node('content', { ...top, size: [LEVEL_ROW.width, height] }, [], [...grounds, ...rows]);
  const list = node(
    'scroll_view',
    { at: [0, -250], size },
    [
      part(ScrollView, { content, horizontal: false, vertical: true }),
      part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
      part(Widget, { top: 500, bottom: 0, horizontalCenter: 0 }),
    ],
    [node('view', { size }, [part(StencilMask), fillParent(0, 0, 0)], [content])],
  );
  const children = [
    sky(look.colours ?? PINK),
    squares(),
    node('safe_area', { size: [750, 1334] }, [part(SafeArea)], [header, list, heads, progress, foot]),
  ];
  return screen(name, { ...look, options: { showSnapshot: true, destroyWhenClose: true } }, children);
}

const inlineWords = (missing: number, points: ReturnType<typeof art.frame>): NodeDraft =>
  node(
    'goal',
    { at: [-198, 30] },
    [],
    [
      text('goal_label', `再得 ${missing} 枚，就有新礼物`, {
        ...type.name,
        size: 26,
        align: 'left',
        at: [42, 0],
        // With this width, the text does not cover the picture of the next reward.
        width: 332,
      }),
      node('goal_icon', { at: [16, 0], size: [44, 44] }, [part(Sprite, { spriteFrame: points })]),
    ],
  );

export function changeText(root: NodeDraft, name: string, words: string): void {
  for (const child of root.children) {
    if (child.data.name === name) {
      for (const { fields } of child.parts) if ('text' in fields) Object.assign(fields, { text: words });
    }
    changeText(child, name, words);
  }
}
