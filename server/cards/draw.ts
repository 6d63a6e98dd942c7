import type { Account, CardLuck } from '../accounts/Account';
import { pick } from '../pick';
import { isGranted } from '../save/applyUpload';
import type { Card } from './Albums';

/** Each draw gets this many random numbers. Only a wish uses all of them. */
const ROLLS = 3;

export interface Draw {
  readonly claim: string;
  readonly rolls: readonly number[];
  /** The account, with `rolls` stored in its `cardLuck`. */
  readonly account: Account;
}

/** Returns new random numbers. If the last draw of this kind was undone, returns the numbers of that draw again. */
export function prepareDraw(account: Account, kind: string, random: () => number): Draw {
  const last = account.cardLuck.find((luck) => luck.kind === kind);
  if (last && !isGranted(account, last.claim)) return { ...last, account };
  const number = Number(last?.claim.split(':').at(-1) ?? 0) + 1;
  const rolls = Array.from({ length: ROLLS }, random);
  const luck: CardLuck = { kind, claim: `cards:${kind}:${number}`, rolls };
  const cardLuck = [...account.cardLuck.filter((each) => each !== last), luck];
  // Only the claim of the latest draw of each kind is needed.
  const claimed = account.claimed.filter((claim) => claim !== last?.claim);
  return { ...luck, account: { ...account, cardLuck, claimed } };
}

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
