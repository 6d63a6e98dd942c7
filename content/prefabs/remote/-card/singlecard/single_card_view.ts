import { CARD_CONTENT, cardPieces, template } from '../../../kit/cards';

/** One seen card, wherever the game shows one outside of the albums. */
export default template(
  'single_card_view',
  [202, 294],
  [
    ...cardPieces.ground({}, { bg: 'card_bg', bottom: 'card_bottom', cover: 'card_bottom_cover' }),
    cardPieces.icon(),
    cardPieces.pips(),
    cardPieces.season({}, 'tag_match'),
    cardPieces.fresh(),
    cardPieces.countGround(),
    cardPieces.name(),
    cardPieces.index(),
    cardPieces.count(),
  ],
  [CARD_CONTENT],
);
