import { dayNumber } from '#framework/GameDate';
import { EnStoreCardType as Card } from '#schema/pb';
import type { Account } from './Account';
import { hasArrived } from './hasArrived';

/* Where a claim tells of the run, the day or the event that it belongs to; all others hold for good. */
const RUN = /^(?:match|raffle|tickets|rank):(\d+|league:\d+)(?::|$)/;
const NOTE = /^(\d+):note:/;
const DAILY = /^(?:qqShare|club:[^:]+):(\d+)$/;
const CARD_DAY = /^card:(\d+)$/;
const GIFT = /^got:(?:[\da-f]{16}|.*\|)(\d+)$/;
/** In the id of a gift that belongs to no event. */
const NO_EVENT = '0';

/**
 * Claims keep things from being paid twice. Where the run, the day or the event is over for good, whoever asks is refused
 * for that reason already, and the claim is forgotten: so an account stays light however long somebody plays.
 */
export function withoutOldClaims(account: Account, now: number, isListed: (event: string) => boolean): Account {
  const { cardsTaken, claimed, jigsawsTaken, league, matches, raffles, ranks, storeCards } = account;
  const runs = new Set([
    ...[...matches, ...raffles, ...ranks].map(({ activityId }) => activityId),
    ...league.weeks.map(({ start }) => `league:${start}`),
  ]);
  const gifts = new Set([...cardsTaken, ...jigsawsTaken].map(({ claim }) => claim));
  const card = storeCards.find(({ cardType }) => cardType === Card.STORE_CARD_VIP);
  const part = (kind: RegExp, claim: string) => kind.exec(claim)?.[1];

  const isOver = (claim: string): boolean => {
    const run = part(RUN, claim) ?? part(NOTE, claim);
    if (run) return !runs.has(run);
    const event = part(GIFT, claim) ?? NO_EVENT;
    if (event !== NO_EVENT) return !isListed(event) && !gifts.has(claim);
    // Missed days of a card can be made up for as long as it runs.
    return (
      Number(part(DAILY, claim) ?? Number.POSITIVE_INFINITY) < dayNumber(now) - 1 ||
      Number(part(CARD_DAY, claim) ?? Number.POSITIVE_INFINITY) < dayNumber(card?.startTime ?? 0)
    );
  };
  const left = claimed.filter((claim) => !isOver(claim));
  if (left.length === claimed.length) return account;
  // A prize that has not arrived is still due.
  const settlements = account.settlements.filter(({ sRecordId }) => {
    const claim = `rank:${sRecordId}`;
    return !hasArrived(account, claim) || !isOver(claim);
  });
  return { ...account, claimed: left, settlements };
}
