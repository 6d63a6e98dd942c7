// The page of the store with its goods.
import { Widget } from '#engine/components/Widget';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { levelBadge, statusPill } from '../kit/status';
import { GOODS, ITEMS, sheetPicture, type TITLES } from '../kit/store';
import {
  buy,
  buyLabel,
  CELL_DISTANCE,
  clock,
  ground,
  heading,
  label,
  type Price,
  shelf,
  shown,
} from '../kit/storeParts';
import { type Layers, storeScreen } from '../kit/storeScreen';

type Goods = readonly [picture: NodeDraft, amount: string, left: string, price: Price];

const item = (name: AtlasFrames[typeof ITEMS]) => sheetPicture('icon', ITEMS, name, { size: [132, 132] });
const bag = (name: AtlasFrames[typeof GOODS]) => sheetPicture('icon', GOODS, name, { size: [158, 142] });
const coins = (words: string): Price => ({ words, icon: 'res_3', face: 'gold' });
const money = (words: string): Price => ({ words: `￥${words}`, face: 'green' });

const shelves: readonly (readonly [
  title: Extract<AtlasFrames[typeof TITLES], `UI_${string}`>,
  time: string,
  goods: readonly Goods[],
])[] = [
  [
    'UI_shop_title_text_1',
    '02:13:45',
    [
      [bag('icon_coins_01'), '×20', '剩余:1', { words: '免费', face: 'green' }],
      [item('bread/item_bread_1f950'), '', '剩余:3', coins('16')],
      [item('gift/item_gift_1f37f'), '', '剩余:2', coins('24')],
      [item('drink/item_drink_2615'), '', '剩余:3', coins('16')],
      [item('garden/item_garden_1f337'), '', '剩余:2', coins('32')],
      [item('prop/item_prop_1fa84'), '', '剩余:2', coins('16')],
    ],
  ],
  [
    'UI_shop_title_text_6',
    '',
    [
      [bag('icon_diamond_01'), '×60', '', money('6')],
      [bag('icon_diamond_02'), '×125', '', money('12')],
      [bag('icon_diamond_03'), '×330', '', money('30')],
      [bag('icon_diamond_04'), '×780', '', money('68')],
      [bag('icon_diamond_05'), '×1150', '', money('98')],
      [bag('icon_diamond_06'), '×1540', '', money('128')],
    ],
  ],
];

export function filled(): Layers {
  const layers: { [layer: string]: NodeDraft[] } = {};
  const put = (layer: keyof Layers, ...made: readonly NodeDraft[]) => {
    layers[layer] = [...(layers[layer] ?? []), ...made];
  };
  let y = -14;
  for (const [title, time, goods] of shelves) {
    const top = y;
    put('item_bg_layer', heading(title, { at: [0, y - 34] }));
    y -= 66;
    if (time) put('label_layer', clock(time, { at: [222, top - 36] }));
    goods.forEach(([picture, amount, left, price], i) => {
      const at = [
        CELL_DISTANCE.across * (i % 3) - CELL_DISTANCE.across,
        y - 126 - CELL_DISTANCE.down * Math.floor(i / 3),
      ] as const;
      put('item_bg_layer', ground({ at }, !amount));
      put('prop_img_layer', shown(picture, { at: [at[0], at[1] + 26] }));
      put('label_layer', label(amount, left, { at }));
      put('button_box', buy(price.face, price.icon, { at: [at[0], at[1] - 92] }));
      put('button_label_box', buyLabel(price, { at: [at[0], at[1] - 92] }));
    });
    y -= CELL_DISTANCE.down * Math.ceil(goods.length / 3) + 14;
    put('section_bg_layer', shelf(top - y, { at: [0, (top + y) / 2] }));
    y -= 22;
  }
  return layers;
}

/** The status bar above the page of the store. */
export const counters = node(
  'counters',
  { size: [750, 80] },
  [part(Widget, { top: 0 })],
  [
    levelBadge('level', '12', { at: [-325, -5] }),
    statusPill('energy', { icon: 'res_1', amount: '86', limit: '/100', plus: true, width: 176, at: [-162, 0] }),
    statusPill('stars', { icon: 'res_0', amount: '128', width: 146, at: [38, 0] }),
    statusPill('diamonds', { icon: 'res_2', amount: '245', plus: true, width: 160, at: [222, 0] }),
  ],
);

const made = storeScreen('store', filled());
export default node('store', made.data, made.parts, [...made.children, counters]);
