import { dayNumber } from '#framework/time/GameDate';
import { EnStoreCardType as Card } from '#schema/pb';
import { albumClaim } from '../cards/albumClaim';
import { claimOf } from '../gifts/claimOf';
import type { Account } from './Account';
import { isGranted } from './isGranted';

/* Patterns of claims that belong to an event run, a week of the league or a day. */
const RUN_CLAIM = /^(?:match|raffle|tickets|rank):(\d+|league:\d+)(?::|$)/;
const NOTE_CLAIM = /^(\d+):note:/;
const CARD_CLAIM = /^card:(\d+)$/;
const ALBUM_CLAIM = /^album:([^:]+):/;
const GIFT_CLAIM = /^got:(?:[\da-f]{16}|.*\|)(\d+)$/;
/** Event id of gifts that belong to no event. */
const NO_EVENT = '0';

/**
 * Removes old claims, so that the account's file does not grow without end.
 * A claim prevents that a reward is granted twice. The server refuses requests for these old rewards anyway.
 * `season` is the id of the running card season. Its album starts empty if it was settled in an earlier run, so its
 * rewards can be claimed again.
 */
export function withoutOldClaims(account: Account, isListed: (event: string) => boolean, season?: string): Account {
  const { cardsTaken, claimed, jigsawsTaken, league, matches, raffles, ranks, storeCards } = account;
  const runs = new Set([
    ...[...matches, ...raffles, ...ranks].map(({ activityId }) => activityId),
    ...league.weeks.map(({ start }) => `league:${start}`),
  ]);
  const gifts = new Set([...cardsTaken, ...jigsawsTaken].map(({ recordId }) => claimOf(recordId)));
  const card = storeCards.find(({ cardType }) => cardType === Card.STORE_CARD_VIP);
  const part = (kind: RegExp, claim: string) => kind.exec(claim)?.[1];

  const isOver = (claim: string): boolean => {
    const run = part(RUN_CLAIM, claim) ?? part(NOTE_CLAIM, claim);
    if (run) return !runs.has(run);
    const album = part(ALBUM_CLAIM, claim);
    if (album) return album === season && isGranted(account, albumClaim(album));
    const event = part(GIFT_CLAIM, claim) ?? NO_EVENT;
    if (event !== NO_EVENT) return !isListed(event) && !gifts.has(claim);
    // Claims of the VIP card are kept from its first day on, because the player can still claim missed days.
    return Number(part(CARD_CLAIM, claim) ?? Number.POSITIVE_INFINITY) < dayNumber(card?.startTime ?? 0);
  };
  const left = claimed.filter((claim) => !isOver(claim));
  if (left.length === claimed.length) return account;
  // Removes the settlements whose claims are removed.
  const settlements = account.settlements.filter(({ sRecordId }) => {
    const claim = `rank:${sRecordId}`;
    return !isGranted(account, claim) || !isOver(claim);
  });
  return { ...account, claimed: left, settlements };
}
