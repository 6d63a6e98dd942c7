import type { BaseController } from '#framework/classes/BaseController';
import type { PlayedEvent } from '#framework/classes/LiveEvent';
import { Entry } from '#framework/Entry';

/** The part of the lover event that other folders use. */
interface RoomEvent extends BaseController, PlayedEvent {
  readonly activityRoomId: string;
  /** True if furniture in this room currently costs hearts, the currency of the event. */
  isActivityOpenRoom(roomId: string): boolean;
  inActivityRoom(): boolean;
}

/** The event that has a room of its own. undefined if it is not loaded. */
export const loverEvent = () => Entry.getController('ChapterActivityController');

declare module '#framework/classes/Controllers' {
  interface Controllers {
    ChapterActivityController: RoomEvent;
  }
}
