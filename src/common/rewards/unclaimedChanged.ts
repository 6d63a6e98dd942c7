import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';

/**
 * Event that is dispatched when the list of received items has changed. The player can still put these items on the
 * board.
 */
export const UpdateUnclaimedDisplayItem = 'com.game.event.unclaimed.update_unclaimed_display_item';

export const announceUnclaimed = (): void => Entry.getManager(EventManager)?.dispatchEvent(UpdateUnclaimedDisplayItem);

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [UpdateUnclaimedDisplayItem]: undefined;
  }
}
