/*
 * Announces a change of unclaimed items through the event manager, without a payload; while there
 * is no manager, the call does nothing.
 */
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';

export const UpdateUnclaimedDisplayItem = 'com.game.event.unclaimed.update_unclaimed_display_item';

export const dispatchUnclaimedChange = (): void =>
  Entry.getManager(EventManager)?.dispatchEvent(UpdateUnclaimedDisplayItem);

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [UpdateUnclaimedDisplayItem]: undefined;
  }
}
