import type { BaseItem } from '#board/items/BaseItem';
import { Entry } from '#framework/Entry';

interface LiveEvent {
  isOnline?(): boolean;
  isOnlineButClose?(): boolean;
}

/** Whether an event may show on the board now; one that is not in the game may not. */
export function isEventOnline(controller: string): boolean {
  return Entry.getController<LiveEvent>(controller)?.isOnline?.() ?? false;
}

export function isEventOpen(controller: string): boolean {
  const event = Entry.getController<LiveEvent>(controller);
  return (event?.isOnline?.() ?? false) && !event?.isOnlineButClose?.();
}

export function isFullBottleItem(item: BaseItem): boolean {
  const fireflies = Entry.getController<{ isFullBottleItem(item: BaseItem): boolean }>('FireflyController');
  return fireflies?.isFullBottleItem(item) ?? false;
}
