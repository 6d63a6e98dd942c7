/*
 * Two checks for live events: whether one is open, and whether an item is a full bottle. Both give
 * false if the event or controller is missing.
 */
import type { BaseItem } from '#board/items/BaseItem';
import { Entry } from '#framework/Entry';
import type { LiveEvent } from '#framework/LiveEvent';

/** It shows, and its play is not over. */
export function isEventOpen(event: LiveEvent | undefined): boolean {
  return (event?.activity?.isOnline() ?? false) && !event?.activity?.isOnlineButClose();
}

export const isFullBottleItem = ({ itemId = '' }: BaseItem): boolean =>
  Entry.getController('FireflyController')?.isFullBottleItem(itemId) ?? false;
