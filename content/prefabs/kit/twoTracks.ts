// The page of a pass with a free track and a paid track.

import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from './art';
import { progressBar } from './bars';
import { button, helpButton, priceButton, roundButton } from './buttons';
import { atBottom, atTop, inSafeArea, prefabsOf, tallList, tallPaper } from './cardScreens';
import { cloth } from './ground';
import { ribbon } from './panels';
import { type GiftCell, giftCell, LEVEL_ROW, rowGround, twoTracks } from './passes';
import { clock } from './people';
import { type frame, icon, inline, picture, sprite } from './picture';
import { text, type } from './text';
import { named, screen, type ViewSettings } from './view';

type Frame = Parameters<typeof frame>[0];

const MARK_X = -311;
const MIDDLE_Y = -LEVEL_ROW.height / 2;

export interface TwoTrackRow {
  readonly level?: number;
  readonly reached?: boolean;
  readonly current?: boolean;
  /** Progress to the next level, from 0 to 1. */
  readonly progress?: number;
  readonly last?: boolean;
  readonly normal?: GiftCell;
  readonly high?: GiftCell;
  /** Picture that marks the levels. A star by default. */
  readonly mark?: Frame;
}

/** One level of a pass: its number, the progress to the next level, and the rewards of both tracks. */
export function twoTrackRow(name: string, look: TwoTrackRow = {}, place: NodeProps = {}): NodeDraft {
  const { level = 1, reached = false, current = false, progress = 0, last = false, mark = 'res_0' } = look;
  const way = { anchor: [0.5, 1], size: [22, LEVEL_ROW.height] } as const;
  const fill = node('fill', way, [sprite('white', way, { tint: 0xffb128 })]);
  const there = { at: [MARK_X, 0], size: [96, 96] } as const;
  const bg = node(
    'bg',
    { at: [0, MIDDLE_Y], size: [LEVEL_ROW.width, LEVEL_ROW.height] },
    [],
    [
      picture('light', 'round', { at: [48, 0], size: [622, 142], active: current }, { tint: 0xffe08a }),
      node(
        'progress',
        { at: [MARK_X, 0], active: !last },
        [part(ProgressBar, { barSprite: componentOf(fill, Sprite), vertical: true, progress })],
        [node('track', way, [sprite('white', way, { tint: color.milk3 })]), fill],
      ),
      picture('doing', mark, { ...there, active: !reached }, { grey: true }),
      picture('done', mark, { ...there, active: reached, scale: current ? 1.14 : 1 }),
      text('level_label', String(level), {
        ...type.number,
        size: 34,
        color: reached ? color.gold9 : color.ink5,
        at: [MARK_X, -3],
      }),
      giftCell('normal', { at: [twoTracks.at[0] ?? 0, 0] }, look.normal, twoTracks),
      giftCell('high', { at: [twoTracks.at[1] ?? 0, 0] }, look.high, twoTracks),
    ],
  );
  const size = [LEVEL_ROW.width, LEVEL_ROW.height] as const;
  return node(name, { ...place, anchor: [0.5, 1], size }, [part(NodeHolder, { nodes: named([bg]) })], [bg]);
}

/** The prefabs for the rows of the page: a level, and the backgrounds of even and odd levels. */
export const twoTrackRows = (mark?: Frame) => ({
  item: twoTrackRow('item', mark && { mark }),
  bgitem: rowGround('bgitem', 'even', twoTracks),
  bgitem2: rowGround('bgitem2', 'odd', twoTracks),
});

export interface TwoTrackScreen extends ViewSettings {
  /** Folder of the page and of its rows (`twoTrackRows`). */
  readonly folder: string;
  readonly title: string;
  /** Colour of the background. */
  readonly tint: number;
  /** Path of the character's skeletal animation. */
  readonly host: string;
  /** Picture of what the player collects. */
  readonly thing: AssetRef;
  readonly hint: string;
  /** Name of the paid track. */
  readonly track: string;
  readonly price: string;
  /** Text that replaces the points after the end of the event. */
  readonly over?: string;
  /** Example data. */
  readonly shown?: {
    readonly level?: number;
    readonly points?: readonly [has: number, needs: number];
    readonly rows?: readonly NodeDraft[];
    readonly bought?: boolean;
  };
}

const art = artOf('remote/-passCard/trail/textures/pass');
const [free = 0, gold = 0] = twoTracks.at;
const HEAD_SIZE = [twoTracks.width - 12, 84] as const;

/** The headings of the two tracks. */
const heads = (track: string): readonly NodeDraft[] => [
  art.picture('free_head', 'head-free', { at: [free, -438], size: HEAD_SIZE }, [
    icon('gift', 66, { at: [-62, 6] }, 'gift'),
    text('free_label', '免费', { ...type.name, size: 30, on: 'mint', at: [26, 6] }),
  ]),
  art.picture('high_head', 'head-gold', { at: [gold, -438], size: HEAD_SIZE }, [
    icon('crown', 66, { at: [-90, 8] }, 'icon_vip'),
    text('high_label', track, { ...type.name, size: 30, on: 'gold', at: [24, 6], width: 150 }),
    picture('paied_label', 'check', { at: [122, 22], active: false }),
  ]),
];

/** The button that buys the paid track. */
const payButton = (price: string): NodeDraft => {
  const made = priceButton('pay_btn', price, { size: 'L', width: 400, color: 'gold' });
  return node(made.data.name, made.data, made.parts, [
    inline('content', 10, { at: [0, 7] }, [
      icon('crown', 64, {}, 'icon_vip'),
      text('label', '开通', { ...type.name, size: 40, on: 'gold' }),
      text('price', price, { ...type.number, size: 46, on: 'gold' }),
    ]),
  ]);
};

/** Returns the nodes of the page. `look.shown` fills them with example data. */
export function twoTrackParts(look: TwoTrackScreen): readonly NodeDraft[] {
  const { title, tint, host, thing, hint, track, price, over = '已经结束啦', shown = {} } = look;
  const { level = 1, points = [0, 20], rows = [], bought = false } = shown;
  const [has, needs] = points;
  const words = { ...type.name, size: 24, on: 'gold' } as const;
  return [
    cloth(tint),
    inSafeArea([
      tallPaper('paper', 384),
      tallList(
        'scroll_view',
        {
          width: LEVEL_ROW.width,
          top: 490,
          bottom: 0,
          parts: [part(QXTableView, { fillDirection: TableViewFillDirection.UpDown })],
        },
        rows,
      ),
      atTop('head', [
        node('host', { at: [-258, -258], scale: 0.82 }, [
          part(Skeleton, { data: asset('spine', host), defaultAnimation: 'NormalIdle1' }),
        ]),
        node(
          'now',
          { at: [0, -288], size: [690, 128] },
          [sprite('card', { size: [690, 128] })],
          [
            node('box', { at: [-278, 2], size: [104, 104] }, [part(Sprite, { spriteFrame: thing })]),
            text('hint', hint, { ...type.name, size: 26, align: 'left', at: [-212, 28] }),
            progressBar('progress', { width: 424, height: 42, progress: has / needs, at: [-2, -22] }),
            text('exp_label', `${has}/${needs}`, { ...type.number, size: 27, on: 'gold', at: [-2, -21] }),
            text('finish_all_text', '全部升满啦', { ...words, at: [-2, -21], active: false }),
            text('get_all_text', '礼物都领完啦', { ...words, at: [-2, -21], active: false }),
            text('activity_end_text', over, { ...words, at: [-2, -21], active: false }),
            picture('level_ground', 'medal-gold', { at: [274, 2], size: [112, 112] }),
            text('level_label', String(level), { ...type.number, size: 46, on: 'gold', at: [274, 4] }),
          ],
        ),
        ribbon('title', title, { at: [0, -80], width: 420 }),
        clock('clock', '已结束', { at: [0, -180] }),
        roundButton('close_btn', 'sign-back', { at: [-315, -62] }),
        helpButton('idear_btn', { at: [315, -62] }),
        ...heads(track),
      ]),
      atBottom('foot', [
        picture('haze', 'round', { at: [0, 40], size: [722, 210] }, { tint: color.milk1 }),
        node('pay_btn_node', { at: [0, 84], active: !bought }, [], [payButton(price)]),
        node(
          'get_all_node',
          { at: [0, 84], active: bought },
          [],
          [button('get_all_btn', '全部领取', { size: 'L', width: 400 })],
        ),
      ]),
    ]),
  ];
}

/** The page of a pass whose view extends `TwoTrackPassView`. */
export const twoTrackScreen = (name: string, look: TwoTrackScreen): NodeDraft =>
  screen(
    name,
    {
      options: { destroyWhenClose: true },
      ...look,
      assets: { prefabs: prefabsOf(look.folder, ['item', 'bgitem', 'bgitem2']), ...look.assets },
    },
    twoTrackParts(look),
  );
