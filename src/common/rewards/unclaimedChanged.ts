import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';

/** Event that updates the display of the received items. */
export const UpdateUnclaimedDisplayItem = 'com.game.event.unclaimed.update_unclaimed_display_item';

export const announceUnclaimed = (): void => Entry.getManager(EventManager)?.dispatchEvent(UpdateUnclaimedDisplayItem);

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [UpdateUnclaimedDisplayItem]: undefined;
  }
}
