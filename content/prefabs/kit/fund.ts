// The page of a fund. The player buys the fund once, and gets its rewards at certain player levels.

import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ProgressBar } from '#engine/components/ProgressBar';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { button, closeButton, priceButton } from './buttons';
import { lookUp } from './cells';
import { ribbon } from './panels';
import { type Frame, icon, inline, picture, sprite } from './picture';
import { within } from './place';
import { crossedOut, ITEMS, sheetPicture } from './store';
import { text, type } from './text';
import { screen } from './view';

export const FUND = 'remote/-views/growthfund/textures/fund';
export const ROW_SIZE = [690, 148] as const;

/** One reward of a row. Code enlarges "amination_node" for a moment. */
export const rewardImage = (shown: Frame | AtlasFrames[typeof ITEMS], amount: string, board = false): NodeDraft => {
  const image = board
    ? sheetPicture('image', ITEMS, shown as AtlasFrames[typeof ITEMS], { size: [80, 80], at: [0, 6] })
    : icon('image', 80, { at: [0, 6] }, shown as Frame);
  const value = text('value', amount, { ...type.amount, size: 28, at: [0, -34], active: Boolean(amount) });
  const inside = node('amination_node', {}, [], [image, value]);
  return node('reward_img', { size: [92, 96] }, [lookUp([inside])], [inside]);
};

export interface FundRow {
  readonly level: string;
  readonly rewards: readonly NodeDraft[];
  /**
   * 'bought': the first row, which has no rewards. 'geted': claimed. 'ready': can be claimed. 'offered': the player has
   * reached the level, but has not bought the fund. 'later': the level is not reached yet.
   */
  readonly state: 'bought' | 'geted' | 'ready' | 'offered' | 'later';
  /** Filled part of the row's progress bar, from 0 to 1. */
  readonly progress?: number;
  readonly milestone?: boolean;
  readonly board?: 1 | 2 | 3;
  /** A panel above the row. It says that more levels appear when the player reaches this level. */
  readonly point?: NodeDraft;
}

const buttonLook = { size: 'S', width: 134, at: [262, 4] } as const;

export function fundRow(name: string, row: FundRow, place: NodeProps = {}, point = false): NodeDraft {
  const { level, rewards, state, progress = 0, milestone = false, board = 1 } = row;
  const first = state === 'bought';
  const length = ROW_SIZE[1];
  const bar = picture(
    'bar',
    'white',
    { anchor: [0, 0.5], at: [-length / 2, 0], size: [length * progress, 14] },
    { tint: 0xffb128 },
  );
  const children = [
    node(
      'progress_box',
      { at: [-276, 0], size: [26, length] },
      [],
      [
        // The progress bar is turned by 90 degrees, so that it fills upwards.
        node(
          'progress',
          { size: [length, 22], angle: 90, active: !first },
          [
            sprite('white', { size: [length, 22] }, { tint: color.milk4 }),
            part(ProgressBar, { barSprite: componentOf(bar, Sprite), totalLength: length, progress }),
          ],
          [bar],
        ),
      ],
    ),
    sheetPicture('bg', FUND, `board_bg0${board}`, { at: [58, 0], size: [562, 132] }),
    ...(milestone ? [picture('star', 'glow', { at: [58, 0], size: [620, 220] }, { tint: color.gold3 })] : []),
    node(
      'first_layer',
      { at: [0, 0], active: first },
      [],
      [
        icon('seed', 96, { at: [-176, 4] }, 'gift'),
        text('first_label', '小树种下啦', { ...type.name, size: 32, align: 'left', at: [-108, 4], width: 280 }),
      ],
    ),
    picture('gou', 'check', { at: [-276, 0], size: [64, 64], active: first }),
    node('other_layer', { active: !first }, [], [inline('rewards', 14, { at: [-10, 0] }, rewards)]),
    sheetPicture('bx_speed_textbg01', FUND, state === 'later' ? 'text_bg02' : 'text_bg01', {
      at: [-276, 0],
      size: [92, 60],
      active: !first,
    }),
    text('level', level, {
      ...type.number,
      size: 34,
      on: state === 'later' ? 'mint' : 'coral',
      at: [-276, 5],
      active: !first,
    }),
    button('get_btn', '领取', {
      ...buttonLook,
      color: state === 'offered' ? 'grey' : 'green',
      active: state === 'ready' || state === 'offered',
    }),
    text('geted_btn', '已领取', { ...type.name, size: 26, color: color.ink5, at: [262, 4], active: state === 'geted' }),
    icon('lock', 64, { at: [262, 6], active: state === 'later' }, 'lock'),
    ...(point
      ? [
          node('point_node', { at: [58, 108], active: Boolean(row.point) }, [], row.point ? [row.point] : []),
          picture(
            'false_progress',
            'white',
            { at: [-276, 104], size: [22, 60], active: Boolean(row.point) },
            { tint: color.milk4 },
          ),
        ]
      : []),
  ];
  return node(name, { ...place, size: ROW_SIZE }, [lookUp(children)], children);
}

const at = within(750, 1334);
const MAX_WIDTH = 1100;
const HEADER_HEIGHT = 370;
const FOOTER_HEIGHT = 172;

export interface FundOptions {
  readonly title: string;
  readonly promise: string;
  readonly sum: string;
  readonly price: string;
  readonly old: string;
  readonly paid?: boolean;
  readonly tint: number;
  readonly row: string;
  readonly host: NodeDraft;
  readonly rebate?: string;
  readonly more?: readonly string[];
}

export const tree = (place: NodeProps): NodeDraft =>
  node('tree', place, [
    part(Skeleton, { data: asset('spine', 'remote/-views/growthfund/spine/tree'), defaultAnimation: 'idle' }),
  ]);

/** The page of a fund. The lowest level is at the bottom. `offset` scrolls the list of example data. */
export function fundView(name: string, options: FundOptions, rows: readonly NodeDraft[] = [], offset = 0): NodeDraft {
  const { title, promise, sum, price, old, paid = false, tint, row, host, rebate, more = [] } = options;
  const size = [750, 1334 - HEADER_HEIGHT - FOOTER_HEIGHT] as const;
  const content = node(
    'content',
    { size: [750, ROW_SIZE[1] * rows.length + 40], anchor: [0.5, 1], at: [0, size[1] / 2 + offset] },
    [
      part(Layout, {
        type: LayoutType.Vertical,
        resizeMode: ResizeMode.Container,
        padding: { top: 24, bottom: 24 },
      }),
    ],
    rows,
  );
  const between = part(Widget, { top: HEADER_HEIGHT, bottom: FOOTER_HEIGHT });
  const view = node('view', { size }, [part(StencilMask), part(Widget, { top: 0, bottom: 0 })], [content]);
  const buy = [
    inline('pay_words', 14, { at: [0, 7] }, [
      text('pay_label', '带回家', { ...type.name, size: 40, on: 'green' }),
      text('price', price, { ...type.number, size: 46, on: 'green' }),
    ]),
  ];
  const big = priceButton('pay_btn', price, { size: 'L', width: 400, at: [0, 6], active: !paid });
  const list = node(
    'scroll',
    { size, at: at(375, HEADER_HEIGHT + size[1] / 2) },
    [part(ScrollView, { content }), between],
    [view],
  );
  const head = node(
    'bg',
    { size: [750, HEADER_HEIGHT], at: at(375, HEADER_HEIGHT / 2) },
    [part(Widget, { top: 0 })],
    [
      // The sky is higher than the header, so that it also fills the area behind a notch.
      picture('sky', 'white', { size: [MAX_WIDTH, HEADER_HEIGHT + 200], at: [0, 100] }, { tint: 0xbde8fb }),
      picture('sun', 'glow', { size: [760, 520], at: [-140, 10] }),
      picture('meadow', 'white', { size: [MAX_WIDTH, 44], at: [0, 22 - HEADER_HEIGHT / 2] }, { tint: 0x8fd163 }),
      host,
      ribbon('title', title, { at: [86, 106], width: 400 }),
      text('promise', promise, { ...type.body, size: 28, color: color.ink9, at: [92, 22], width: 440 }),
      inline('sum', 10, { at: [92, -42] }, [
        icon('gem', 72, {}, 'res_2'),
        text('sum_label', sum, { ...type.amount, size: 54 }),
      ]),
      picture('edge', 'shade', { size: [MAX_WIDTH, 40], at: [0, -HEADER_HEIGHT / 2 - 4] }),
    ],
  );
  const foot = node(
    'foot',
    { size: [750, FOOTER_HEIGHT], at: at(375, 1334 - FOOTER_HEIGHT / 2) },
    [part(Widget, { bottom: 0 })],
    [
      // The wood is higher than the footer, so that it also fills the area behind the device's navigation bar.
      picture('wood', 'white', { size: [MAX_WIDTH, FOOTER_HEIGHT + 160], at: [0, -80] }, { tint: color.wood3 }),
      picture('plank', 'counter', { size: [MAX_WIDTH - 12, 50], at: [0, FOOTER_HEIGHT / 2 - 4] }, { tiled: true }),
      node(big.data.name, { ...big.data, at: [0, -12] }, big.parts, buy),
      node(
        'org',
        { at: [300, -8], active: !paid && Boolean(old) },
        [],
        [crossedOut('org_price', old, { size: 32, color: color.wood9 })],
      ),
      node(
        'text_bg',
        { at: [0, -12], size: [560, 84], active: paid },
        [sprite('card', { size: [560, 84] })],
        [
          inline('got', 10, { at: [0, 4] }, [
            text('got_label', rebate ? '已经回来了' : '升级就来摘果子', { ...type.name, size: 30 }),
            ...(rebate ? [icon('coin', 50, {}, 'gift'), text('value', rebate, { ...type.number, size: 36 })] : []),
          ]),
        ],
      ),
    ],
  );
  const corner = node(
    'close_corner',
    { size: [96, 96], at: at(694, 130) },
    [part(Widget, { right: 8, top: 82 })],
    [closeButton()],
  );
  const children = [
    node(
      'ground',
      { size: [MAX_WIDTH, 1700] },
      [sprite('white', { size: [MAX_WIDTH, 1700] }, { tint })],
      [picture('cloth', 'gingham-white', { size: [MAX_WIDTH, 1700] }, { tiled: true })],
    ),
    node('safe_area', { size: [750, 1334] }, [part(SafeArea)], [list, head, foot, corner]),
  ];
  return screen(
    name,
    {
      options: { showMask: true, hideWhenClickMask: false },
      assets: {
        prefabs: [row, 'remote/-views/growthfund/reward_img', ...more].map((each) => asset('prefab', each)),
        atlas: [asset('spriteAtlas', FUND)],
      },
    },
    children,
  );
}
