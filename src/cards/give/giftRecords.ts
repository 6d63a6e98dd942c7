import { Entry } from '#framework/Entry';
import type { CardExchangeRecord } from '#schema/pb';
import { CardController } from '../CardController';

/** The event of a gift, "0" for a card of no season: the server writes it into the record's id. */
export const eventIdOf = (recordId: string): string => recordId.split('|')[1] ?? '';

/** Gifts of no event can always be opened. */
export function isEventOpen(eventId: string): boolean {
  if (Number.parseInt(eventId, 10) === 0) return true;
  return Entry.getManager('ActivityManager')?.getActivityById(eventId)?.isOpenCanPlay() ?? false;
}

export const isTaken = ({ uid }: CardExchangeRecord): boolean => uid !== '';

/** Nobody has opened the link, and somebody still can. */
export function isWaiting(gift: CardExchangeRecord): boolean {
  const isOpen = !gift.recordId || isEventOpen(eventIdOf(gift.recordId));
  return !isTaken(gift) && isOpen && CardController.instance?.isNowMatchByCardId(gift.cardId) === true;
}

/** What can be shared again comes first, what is done last. */
export function rankGifts(gifts: readonly CardExchangeRecord[]): CardExchangeRecord[] {
  const place = (gift: CardExchangeRecord): number => (isTaken(gift) ? 2 : isWaiting(gift) ? 0 : 1);
  return [...gifts].sort((a, b) => place(a) - place(b));
}
