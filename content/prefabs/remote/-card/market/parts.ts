// The cards of the market. Each part of a card, such as its picture or its name, has its own prefab.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { press } from '../../../kit/buttons';
import { cardArt, prefabsOf } from '../../../kit/cardScreens';
import { CARD_CONTENT, type CardLook, COLUMN_WIDTH, cardPieces, rowOf, template } from '../../../kit/cards';
import { tag } from '../../../kit/marks';
import { text, type } from '../../../kit/text';

const FOLDER = 'remote/-card/market';
const CARD_SIZE = [202, 294] as const;
export const MARKET_ROW_HEIGHT = 326;
const layer = (name: string, children: readonly NodeDraft[], atlases?: readonly string[]) =>
  template(name, [COLUMN_WIDTH, MARKET_ROW_HEIGHT], children, atlases);

/**
 * What the market shows on a card: if its group is nearly complete, if the card is selected, and the energy for the
 * complete group.
 */
export interface OfferLook {
  readonly near?: 'best' | 'better';
  readonly chosen?: boolean;
  readonly energy?: string;
}
const tagPieces = ({ near, chosen = false, energy = '60' }: OfferLook = {}, fresh = false): readonly NodeDraft[] => [
  node(
    'tag_layer',
    { size: CARD_SIZE, active: !chosen },
    [],
    [
      tag('label_best', '只差一张', { width: 128, at: [42, 140], scale: 0.86, active: near === 'best' }),
      tag('label_better', '就快齐了', {
        width: 128,
        color: 'mint',
        at: [42, 140],
        scale: 0.86,
        active: near === 'better',
      }),
    ],
  ),
  node(
    'reward',
    { active: !fresh },
    [],
    [cardPieces.bubble({ isNew: true }), text('reward_label', energy, { ...type.number, size: 24, at: [20, -37] })],
  ),
  cardPieces.fresh({ isNew: fresh }),
  node(
    'select',
    { active: chosen },
    [],
    [cardArt.picture('chosen', 'chosen'), cardArt.picture('tick', 'tick', { at: [84, 126] })],
  ),
];
/** A light that turns behind golden cards. */
const light = (shines: boolean) => cardArt.picture('guang', 'halo', { size: [430, 430], active: shines });

/** Example data: a card of the market. */
export const offeredCard = (
  name: string,
  look: CardLook,
  offer: OfferLook,
  place: NodeProps,
  bought = false,
): NodeDraft =>
  node(
    name,
    { ...place, size: CARD_SIZE },
    [],
    [
      ...(bought ? [light((look.level ?? 1) > 4)] : []),
      ...cardPieces.ground(look),
      cardPieces.icon(look),
      cardPieces.index(look),
      cardPieces.name(look),
      ...tagPieces(offer, bought),
    ],
  );

export const CARD_PARTS = prefabsOf(FOLDER, [
  'card_content',
  'card_icon',
  'card_index',
  'card_name',
  'card_tag',
  'card_light',
]);

export default {
  card_content: layer('card_content', cardPieces.ground(), [CARD_CONTENT]),
  card_icon: layer('card_icon', [cardPieces.icon()]),
  card_index: layer('card_index', [cardPieces.index()]),
  card_name: layer('card_name', [cardPieces.name()]),
  card_tag: layer('card_tag', tagPieces()),
  card_light: layer('card_light', [light(false)]),
  card_click: node('card_click', { size: [COLUMN_WIDTH, MARKET_ROW_HEIGHT] }, [press()]),
  market_row: rowOf('market_row', MARKET_ROW_HEIGHT),
  /** Parent node of purchased cards. It keeps them in the middle. */
  layout_node: node('layout_node', { size: [COLUMN_WIDTH, MARKET_ROW_HEIGHT] }, [
    part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container }),
  ]),
};
