// A special card (such as the VIP card): its picture, its benefits and its price. It is shown in a window, and smaller
// on a page of the store.
import { PageView } from '#engine/components/PageView';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { CentredWidget } from '#framework/widgets/CentredWidget';
import { lookUp } from './cells';
import { hollow, panel, ribbon } from './panels';
import { type Frame, icon, inline, picture } from './picture';
import { within } from './place';
import { crossedOut, type Stage, sheetPicture, stage } from './store';
import { text, type } from './text';

export const CARDS = 'remote/-views/store/textures/cards';
export const CARD_SIZE = [630, 960] as const;
export const STORE_SCALE = 0.7;
export const onCard = within(...CARD_SIZE);

export const benefit = (shown: Frame, words: string, row: number): NodeDraft =>
  hollow(`gives_${row + 1}`, { at: onCard(315, 494 + row * 98), size: [534, 84] }, [
    icon('icon', 60, { at: [-220, 2] }, shown),
    text('label', words, { ...type.name, size: 30, color: color.ink7, align: 'left', at: [-176, 2], width: 420 }),
  ]);

export interface CardOptions {
  readonly title: string;
  readonly ground: Stage;
  readonly picture: 'card_try' | 'card_vip' | 'card_ad' | 'card_week' | 'cushion';
  readonly lower?: boolean;
  /** Adds a light behind the panel. The light is hidden until code shows it. */
  readonly hasLight?: boolean;
}

export function cardPage(name: string, options: CardOptions, more: readonly NodeDraft[]): NodeDraft {
  const { title, ground, picture: shown, lower, hasLight } = options;
  const children = [
    ...(hasLight ? [picture('shop_shadow', 'glow', { size: [800, 1200], active: false }, { tint: color.gold3 })] : []),
    panel('panel', { size: CARD_SIZE }),
    stage('stage', ground, { size: [534, lower ? 268 : 316], at: onCard(315, lower ? 294 : 270) }, [
      picture('shine', 'glow', { size: [440, 320], at: [0, -4] }),
    ]),
    sheetPicture('card_img', CARDS, shown, { at: onCard(315, lower ? 290 : 264), scale: lower ? 0.94 : 1.08 }),
    ribbon('ribbon', title, { at: onCard(315, -5) }),
    ...more,
  ];
  return node(name, { size: CARD_SIZE }, [lookUp(children)], children);
}

/** What several shorter cards for the same time cost, crossed out, with the words "分开买要" to its left. */
export const oldPriceLine = (price: string, top: number, active = true): NodeDraft =>
  inline('org', 20, { at: onCard(315, top), active }, [
    text('org_label', '分开买要', { ...type.body, size: 28 }),
    crossedOut('org_price', price, { size: 30 }),
  ]);

/** The store's page of cards. One card is in the middle, and parts of its neighbours are visible. */
export function cardsPage(
  name: string,
  active: boolean,
  cards: readonly NodeDraft[],
  top: number,
  height: number,
): NodeDraft {
  const width = CARD_SIZE[0] * STORE_SCALE + 26;
  const bar = node(
    'move_bar',
    { size: [width * Math.max(1, cards.length), height], anchor: [0, 0.5], at: [-width / 2, 0] },
    [],
    cards.map((card) =>
      node(card.data.name, { ...card.data, size: CARD_SIZE, scale: STORE_SCALE }, card.parts, card.children),
    ),
  );
  const view = node('view', { size: [width, height] }, [part(Widget, { top: 0, bottom: 0 })], [bar]);
  const at = within(750, 1334);
  return node(
    name,
    { size: [1100, height], at: at(375, top + height / 2), active },
    [part(PageView, { content: bar }), part(StencilMask), part(Widget, { top, bottom: 1334 - top - height })],
    [view],
  );
}

/** Returns a window whose middle is `by` units below the middle of the screen. */
export const lowered = (made: NodeDraft, by: number): NodeDraft =>
  node(
    made.data.name,
    made.data,
    made.parts.map((each) =>
      each.type === CentredWidget ? part(CentredWidget, { ...each.fields, verticalCenter: -by }) : each,
    ),
    made.children,
  );
