// The last offer of a pass: the paid tracks that the player has not bought, with their rewards.
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from './art';
import { closeButton, priceButton } from './buttons';
import { lookUp } from './cells';
import { hollow } from './panels';
import { inline, picture, sprite } from './picture';
import { spread } from './place';
import { text, type } from './text';
import { named, viewParts } from './view';

const art = artOf('remote/-passCard/remind/textures');
const trail = artOf('remote/-passCard/trail/textures/pass');
const folder = 'remote/-passCard/remind';

/** Size of a row of four rewards. */
export const LINE_SIZE = [596, 145] as const;
const places = spread(4, 132, 14);

export type OfferedReward = readonly [icon: ReturnType<typeof trail.frame>, amount: number];

const layer = (name: string, place: NodeProps, make: (x: number, i: number) => NodeDraft): NodeDraft => {
  const children = places.map(make);
  return node(name, { ...place, size: LINE_SIZE }, [part(NodeHolder, { nodes: named(children) })], children);
};

/** The three layers of a row with four rewards: backgrounds, pictures and amounts. */
export const offerLine = {
  bg: (count = 4, place: NodeProps = {}) =>
    layer('pass_card_cell_bg', place, (x, i) =>
      picture(`reward${i + 1}`, 'reward', { at: [x, 2], size: [132, 134], active: i < count }),
    ),
  reward: (shown: readonly OfferedReward[] = [], place: NodeProps = {}) =>
    layer('pass_card_cell_reward', place, (x, i) =>
      node(`reward${i + 1}`, { at: [x, 14], size: [84, 84] }, [
        part(Sprite, shown[i] ? { spriteFrame: shown[i][0] } : {}),
      ]),
    ),
  count: (shown: readonly OfferedReward[] = [], place: NodeProps = {}) =>
    layer('pass_card_cell_count', place, (x, i) =>
      text(`count${i + 1}`, shown[i] ? `×${shown[i][1]}` : '', { ...type.amount, size: 28, at: [x + 12, -34] }),
    ),
};

const lines = (shown: readonly OfferedReward[], height: number): readonly NodeDraft[] =>
  Array.from({ length: Math.ceil(shown.length / 4) }, (_, i) => shown.slice(i * 4, i * 4 + 4)).flatMap((four, i) => {
    const place = { at: [0, height / 2 - LINE_SIZE[1] * (i + 0.5)] } as const;
    return [offerLine.bg(four.length, place), offerLine.reward(four, place), offerLine.count(four, place)];
  });

function table(name: string, height: number, shown: readonly OfferedReward[], place: NodeProps): NodeDraft {
  const size = [LINE_SIZE[0], height] as const;
  const content = node('content', { anchor: [0.5, 1], at: [0, height / 2], size });
  return node(
    name,
    { ...place, size },
    [
      part(ScrollView, { content, horizontal: false, vertical: true }),
      part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
    ],
    [
      node('view', { size }, [part(StencilMask)], [content]),
      ...(shown.length ? [node('sample', { size }, [part(StencilMask)], lines(shown, height))] : []),
    ],
  );
}

/** One of the two paid tracks, with its rewards and its price. */
const track = (
  which: 'middle' | 'high',
  label: string,
  price: string,
  shown: readonly OfferedReward[],
  y: number,
): NodeDraft => {
  const silver = which === 'middle';
  const size = [630, 286] as const;
  return node(
    `${which}_track`,
    { at: [0, y], size },
    [trail.sprite(silver ? 'gift-silver' : 'gift-gold', { size })],
    [
      trail.picture('ticket', silver ? 'ticket-silver' : 'ticket-gold', { at: [-262, 96], scale: 0.74 }),
      text('name', label, {
        ...type.name,
        size: 30,
        color: silver ? 0x4a55b8 : color.gold9,
        align: 'left',
        at: [-210, 98],
      }),
      priceButton(`${which}$Button`, price, {
        size: 'S',
        width: 170,
        color: silver ? 'blue' : 'gold',
        at: [206, 96],
      }),
      table(`${which}_table_view`, 172, shown, { at: [0, -42], scale: 0.98 }),
    ],
  );
};

const PANEL_SIZE = [702, 924] as const;

export interface LastOffer {
  readonly middle?: readonly OfferedReward[];
  readonly high?: readonly OfferedReward[];
  /** True to offer both paid tracks, false to offer one. */
  readonly both?: boolean;
  readonly price?: string;
}

export function lastOffer(
  name: string,
  { middle = [], high = [], both = false, price = '￥30' }: LastOffer = {},
): NodeDraft {
  const height = 1240;
  const size = [750, height] as const;
  const y = -140;
  const pay = priceButton('pay$Button', price, { size: 'L', width: 360 });
  const tracks = [
    track('middle', '银卡', '￥12', both ? middle : [], 138),
    track('high', '金卡', '￥25', both ? high : [], -156),
  ];
  const inside = [
    node('spine', { at: [0, y + PANEL_SIZE[1] / 2 + 26], scale: 0.64 }, [
      part(Skeleton, { data: asset('spine', `${folder}/spine/CrownPopUp`), defaultAnimation: 'idle' }),
    ]),
    node('bg$UITransform', { at: [0, y], size: PANEL_SIZE }, [sprite('panel', { size: PANEL_SIZE })]),
    picture('ribbon', 'ribbon', { at: [0, y + PANEL_SIZE[1] / 2 + 2], size: [480, 118] }),
    art.picture('title', 'title_26', { at: [0, y + PANEL_SIZE[1] / 2 + 14] }),
    art.picture('reward$Sprite', both ? 'text_02' : 'text_03', { at: [0, y + 346] }),
    text('remindText', '升到的每一级，卡里的礼物都留着', { ...type.body, at: [0, y + 302], width: 600 }),
    node(
      'remindImage',
      { at: [0, y + 302], active: false },
      [],
      [text('gold_label', '金卡的礼物，最后看一眼', { ...type.body, color: color.gold9 })],
    ),
    node(
      'singlePassReward',
      { at: [0, y - 12], active: !both },
      [],
      [hollow('ground', { size: [630, 556] }), table('single_table_view', 530, both ? [] : high, { at: [0, 0] })],
    ),
    node('doublePassReward', { at: [0, y - 12], active: both }, [lookUp(tracks)], tracks),
    node(
      'pay_place',
      { at: [0, y - 382] },
      [],
      [
        node(pay.data.name, pay.data, pay.parts, [
          text('price$Label', price, { ...type.number, size: 48, on: 'green', at: [0, 7], active: !both }),
          inline('buyAll', 14, { at: [0, 7], active: both }, [
            text('words', '两张都要', { ...type.name, size: 38, on: 'green' }),
            text('price', price, { ...type.number, size: 46, on: 'green' }),
          ]),
        ]),
      ],
    ),
    closeButton({ at: [325, y + PANEL_SIZE[1] / 2 - 23] }, 'close$Button'),
  ];
  const children = [node('container$UITransform', { size }, [], inside)];
  return node(
    name,
    { size },
    [
      ...viewParts(children, {
        options: { viewAnimation: ViewAnimation.Pop, hideWhenClickMask: false, destroyWhenClose: true },
        assets: {
          prefabs: ['pass_card_cell_bg', 'pass_card_cell_reward', 'pass_card_cell_count'].map((each) =>
            asset('prefab', `${folder}/${each}`),
          ),
          sprites: [art.frame('text_02'), art.frame('text_03')],
          atlas: [art.atlas],
        },
      }),
      part(Widget, { horizontalCenter: 0, verticalCenter: 0 }),
    ],
    children,
  );
}
