import type { Account, CardLuck } from '../accounts/Account';
import { pick } from '../pick';
import { isGranted } from '../save/applyUpload';
import type { Card } from './Albums';

/** Decisions of the longest draw: whether a wish comes true, the stars of a card, the card. */
const ROLLS = 3;

export interface Draw {
  readonly claim: string;
  readonly rolls: readonly number[];
  /** Remembers this luck until the card has reached the player. */
  readonly account: Account;
}

/** New luck, or that of the last draw of this kind when the player's save never learned of it. */
export function luckFor(account: Account, kind: string, random: () => number): Draw {
  const last = account.cardLuck.find((luck) => luck.kind === kind);
  if (last && !isGranted(account, last.claim)) return { ...last, account };
  const number = Number(last?.claim.split(':').at(-1) ?? 0) + 1;
  const rolls = Array.from({ length: ROLLS }, random);
  const luck: CardLuck = { kind, claim: `cards:${kind}:${number}`, rolls };
  const cardLuck = [...account.cardLuck.filter((each) => each !== last), luck];
  // An older draw is closed for good.
  const claimed = account.claimed.filter((claim) => claim !== last?.claim);
  return { ...luck, account: { ...account, cardLuck, claimed } };
}

/** First the stars, by the weights of the box; among cards of the same stars a missing one counts double. */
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
