import { pick } from '../pick';

/** What `drawCard` needs to know about a card. */
export interface DrawnCard {
  /** `level` is the number of stars. */
  readonly row: { readonly level: number };
  /** Number of copies that the player has. */
  readonly count: number;
}

/**
 * Draws the number of stars by the weights of the box, then a card with so many stars. Cards that the player does not
 * have are twice as likely.
 */
export function drawCard<Card extends DrawnCard>(
  cards: readonly Card[],
  odds: readonly number[],
  starRoll: number,
  cardRoll: number,
): Card | undefined {
  const levels = odds.map((weight, i) => ({ weight, cards: cards.filter(({ row }) => row.level === i + 1) }));
  const stars = pick(levels, ({ weight, cards: some }) => (some.length ? weight : 0), starRoll);
  return pick(stars?.cards ?? [], ({ count }) => (count ? 1 : 2), cardRoll);
}
