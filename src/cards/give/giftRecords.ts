import { Entry } from '#framework/Entry';
import type { CardExchangeRecord } from '#schema/pb';
import { CardController } from '../CardController';

/**
 * Returns the id of the event to which a gift belongs. It is a part of the gift's id, and "0" for cards of permanent
 * albums.
 */
export const eventIdOf = (recordId: string): string => recordId.split('|')[1] ?? '';

/** True if the event is running. Always true for "0", the cards of permanent albums. */
export function isEventOpen(eventId: string): boolean {
  if (Number.parseInt(eventId, 10) === 0) return true;
  return Entry.getManager('ActivityManager')?.getActivityById(eventId)?.isOpenCanPlay() ?? false;
}

export const isAccepted = ({ uid }: CardExchangeRecord): boolean => uid !== '';

/** True if no friend has accepted the card yet, and it can still be accepted. */
export function isAvailable(gift: CardExchangeRecord): boolean {
  const isOpen = !gift.recordId || isEventOpen(eventIdOf(gift.recordId));
  return !isAccepted(gift) && isOpen && CardController.instance?.isNowMatchByCardId(gift.cardId) === true;
}

/** Returns the ids of all gifts with this card that friends can still accept. */
export const openGiftsOf = (cardId: string, gifts: readonly CardExchangeRecord[]): readonly string[] =>
  gifts.filter((gift) => gift.cardId === cardId && isAvailable(gift)).map(({ recordId }) => recordId);

/** Sorts the list: gifts that can be shared again come first, accepted ones last. */
export function sortGifts(gifts: readonly CardExchangeRecord[]): CardExchangeRecord[] {
  const sortKey = (gift: CardExchangeRecord): number => (isAccepted(gift) ? 2 : isAvailable(gift) ? 0 : 1);
  return [...gifts].sort((a, b) => sortKey(a) - sortKey(b));
}
