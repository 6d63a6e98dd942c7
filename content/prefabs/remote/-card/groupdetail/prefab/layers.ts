import type { NodeDraft } from '#engine/prefab/builder';
import { node } from '#engine/prefab/builder';
import { press } from '../../../../kit/buttons';
import {
  CARD_BACK,
  CARD_CONTENT,
  CARD_ROW_HEIGHT,
  COLUMN_WIDTH,
  cardBackPieces,
  cardPieces,
  rowOf,
  template,
} from '../../../../kit/cards';
import { icon, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const layer = (name: string, children: readonly NodeDraft[], atlases?: readonly string[]) =>
  template(name, [COLUMN_WIDTH, CARD_ROW_HEIGHT], children, atlases);

/**
 * Prefabs for the list of cards: a row, then the parts of a card from back to front. The last two prefabs are for the
 * group's reward.
 */
export default {
  card_list_cell: rowOf('card_list_cell', CARD_ROW_HEIGHT),
  card_back: layer('card_back', [cardBackPieces.back()], [CARD_BACK]),
  card_content: layer(
    'card_content',
    [
      cardPieces.spare(),
      ...cardPieces.ground(),
      node('click_btn', { size: [202, 294] }, [press()]),
      node(
        'market_button',
        { at: [0, -60], size: [88, 88], active: false },
        [press()],
        [picture('ground', 'round-gold'), icon('cart', 48, { at: [0, 5] }, 'shop')],
      ),
    ],
    [CARD_CONTENT],
  ),
  card_icon: layer('card_icon', [cardPieces.icon()]),
  card_top: layer(
    'card_top',
    [cardPieces.bubble(), cardPieces.season(), cardPieces.fresh(), cardPieces.countGround(), cardPieces.pips()],
    [CARD_CONTENT],
  ),
  card_name: layer('card_name', [cardPieces.name()]),
  card_index: layer('card_index', [cardPieces.index()]),
  card_count: layer('card_count', [cardPieces.count()]),
  card_reward_num: layer('card_reward_num', [cardPieces.energy()]),
  reward_icon: template('reward_icon', [72, 72], [icon('icon', 68)]),
  reward_count: template('reward_count', [72, 34], [text('count', '60', { ...type.amount, size: 26 })]),
};
