import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';

/** The list of won items that wait for a place on the board has changed. */
export const UpdateUnclaimedDisplayItem = 'com.game.event.unclaimed.update_unclaimed_display_item';

export const announceUnclaimed = (): void => Entry.getManager(EventManager)?.dispatchEvent(UpdateUnclaimedDisplayItem);

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [UpdateUnclaimedDisplayItem]: undefined;
  }
}
