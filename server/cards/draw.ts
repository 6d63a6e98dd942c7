import { pick } from '../pick';
import type { Card } from './Albums';

/**
 * Draws the number of stars by the weights of the box, then a card with so many stars. Cards that the player does not
 * have are twice as likely.
 */
export function drawCard(
  cards: readonly Card[],
  odds: readonly number[],
  starRoll: number,
  cardRoll: number,
): Card | undefined {
  const levels = odds.map((weight, i) => ({ weight, cards: cards.filter(({ row }) => row.level === i + 1) }));
  const stars = pick(levels, ({ weight, cards: some }) => (some.length ? weight : 0), starRoll);
  return pick(stars?.cards ?? [], ({ count }) => (count ? 1 : 2), cardRoll);
}
