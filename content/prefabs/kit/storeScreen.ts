// The page of the store: a seller behind a counter at the top, one of three store pages below, and the buttons of these
// pages at the bottom.
import { RedDotType } from '#common/redDots/RedDotType';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { LAYERS } from '#store/goods/layers';
import { closeButton } from './buttons';
import { cardsPage } from './cardPage';
import { speech } from './marks';
import { ribbon } from './panels';
import { picture, sprite } from './picture';
import { within } from './place';
import { statusPill } from './status';
import { GOODS, ITEMS, PACKS, pageButton, sheetPicture, TITLES } from './store';
import { viewParts } from './view';

const SCREEN_SIZE = [750, 1334] as const;
const at = within(...SCREEN_SIZE);
/** Width of the backgrounds. They are wider than the page, to fill wide screens. */
const BACKGROUND_WIDTH = 1100;
/** Size of a store page before it is fitted to the screen, and its distance from the top of the safe area. */
const PAGE_PLACE = { size: [750, 800], top: 392 } as const;

export type Layers = { readonly [layer in (typeof LAYERS)[number]]?: readonly NodeDraft[] };

/** A store page that can be scrolled. */
function page(name: string, active: boolean, content: readonly NodeDraft[]): NodeDraft {
  const { size, top } = PAGE_PLACE;
  const atTop = part(Widget, { top: 0 });
  const bar = node('move_bar', { size: [750, 2400], anchor: [0.5, 1], at: [0, size[1] / 2] }, [atTop], content);
  const view = node('view', { size }, [part(StencilMask), part(Widget, { top: 0, bottom: 0 })], [bar]);
  const scrolls = part(ScrollView, { content: bar, vertical: true, horizontal: false });
  const between = part(Widget, { top, bottom: SCREEN_SIZE[1] - top - size[1] });
  return node(name, { size, at: at(375, top + size[1] / 2), active }, [scrolls, between], [view]);
}

const COINS = { icon: 'res_3', amount: '186', amountName: 'coin_count', width: 146, at: [8, 0] } as const;
/** Keeps a node at fixed distances from the edges of the safe area. */
const corner = (name: string, place: { left?: number; right?: number; top: number }, thing: NodeDraft): NodeDraft =>
  node(name, { size: [180, 84] }, [part(Widget, place)], [thing]);

const wall = () =>
  node(
    'shop_bg01',
    { size: [BACKGROUND_WIDTH, 1640] },
    [],
    [
      picture('colour', 'white', { size: [BACKGROUND_WIDTH, 1640] }, { tint: color.mint2 }),
      picture('cloth', 'gingham-white', { size: [BACKGROUND_WIDTH, 1640] }, { tiled: true }),
    ],
  );

/** The upper part of the page: the seller and three items behind the counter. */
const stall = () =>
  node(
    'shop_bg00',
    { size: SCREEN_SIZE },
    [part(Widget, { top: 0 })],
    [
      picture('back', 'white', { size: [BACKGROUND_WIDTH, 200], at: at(375, 262) }, { tint: color.milk2 }),
      picture('light', 'glow', { size: [620, 300], at: at(375, 270) }),
      node('keeper', { at: at(232, 374), scale: 1.02 }, [
        part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC6'), defaultAnimation: 'NormalIdle1' }),
      ]),
      speech('greeting', '面包刚出炉', { width: 190, height: 64, tail: -66, at: at(398, 238) }),
      sheetPicture('fresh_1', ITEMS, 'bread/item_bread_1f950', { size: [84, 84], at: at(430, 318) }),
      sheetPicture('fresh_2', ITEMS, 'garden/item_garden_1f490', { size: [100, 100], at: at(526, 306) }),
      sheetPicture('fresh_3', ITEMS, 'sweet/item_sweet_1f9c1', { size: [84, 84], at: at(620, 318) }),
      picture('plank', 'counter', { size: [BACKGROUND_WIDTH - 12, 50], at: at(375, 374) }, { tiled: true }),
      // Reaches above the safe area, to cover the area beside a notch.
      picture('board', 'white', { size: [BACKGROUND_WIDTH, 460], at: at(375, -70) }, { tint: color.coral5 }),
      picture('awning', 'awning', { size: [BACKGROUND_WIDTH - 44, 56], at: at(375, 186) }, { tiled: true }),
      ribbon('title', '小卖部', { at: at(375, 134), width: 400 }),
    ],
  );

const counter = (chosen: 'goods' | 'cards' | 'packs') =>
  node(
    'shop_bg04',
    { size: [750, 150], at: at(375, 1259) },
    [part(Widget, { bottom: 0 })],
    [
      // Reaches below the safe area, to cover the area of the device's navigation bar.
      picture('wood', 'white', { size: [BACKGROUND_WIDTH, 440], at: [0, -170] }, { tint: color.wood5 }),
      picture('edge', 'counter', { size: [BACKGROUND_WIDTH - 12, 50], at: [0, 50] }, { tiled: true }),
      pageButton('shop_btn', '货架', 'shop', chosen === 'goods', [RedDotType.StoreFree, RedDotType.storeEnergyReward], {
        at: [-238, -14],
      }),
      pageButton('hot_sale_btn', '卡片', 'icon_vip', chosen === 'cards', [RedDotType.WeeklyPass], { at: [0, -14] }),
      pageButton('gift_pack_btn', '礼包', 'gift', chosen === 'packs', [RedDotType.GiftBoxs], { at: [238, -14] }),
    ],
  );

const PART_PREFABS =
  'store_section_bg store_tags_bg store_tags_label store_tags_btn store_item_bg store_item_img store_item_label store_item_btn store_item_btn_label gift_box_item_style_1 gift_box_item_style_2'.split(
    ' ',
  );

const CARD_PREFABS = ['store_buy_all_view', 'store_buy_card_view', 'store_buy_ad_view', 'weekly_pass_view'];

/** The page of the store. `layers`, `packs` and `cards` are example data. */
export function storeScreen(
  name: string,
  layers: Layers = {},
  packs: readonly NodeDraft[] = [],
  cards: readonly NodeDraft[] = [],
): NodeDraft {
  const chosen = cards.length ? 'cards' : packs.length ? 'packs' : 'goods';
  const goods = LAYERS.map((layer) => node(layer, { size: [750, 2400], anchor: [0.5, 1] }, [], layers[layer] ?? []));
  const all = [
    wall(),
    node(
      'safe_area',
      { size: SCREEN_SIZE },
      [part(SafeArea)],
      [
        page('store_box', chosen === 'goods', goods),
        cardsPage('hot_sale_box', chosen === 'cards', cards, PAGE_PLACE.top, PAGE_PLACE.size[1]),
        page('gift_pack_box', chosen === 'packs', packs),
        node('shop_bg03', { size: [BACKGROUND_WIDTH, 60], at: at(375, 1192) }, [
          sprite('shade', { size: [BACKGROUND_WIDTH, 60] }),
          part(Widget, { bottom: 112 }),
        ]),
        counter(chosen),
        stall(),
        corner('coins_corner', { left: 6, top: 96 }, statusPill('coins', COINS)),
        corner('close_corner', { right: -30, top: 96 }, closeButton({}, 'close')),
      ],
    ),
  ];
  return node(
    name,
    { size: SCREEN_SIZE },
    [
      ...viewParts(all, {
        options: { showSnapshot: true, hideWhenClickMask: false },
        assets: {
          prefabs: [...PART_PREFABS.map((each) => `parts/${each}`), ...CARD_PREFABS.map((each) => `cards/${each}`)].map(
            (each) => asset('prefab', `remote/-views/store/${each}`),
          ),
          atlas: [GOODS, TITLES, PACKS].map((sheet) => asset('spriteAtlas', sheet)),
        },
      }),
      part(Widget, { left: 0, right: 0, top: 0, bottom: 0 }),
    ],
    all,
  );
}
