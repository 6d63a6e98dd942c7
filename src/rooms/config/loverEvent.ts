import type { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import type { PlayedEvent } from '#framework/LiveEvent';

/** What rooms, their map, the counters above them and the music ask the event with a room of its own. */
interface RoomEvent extends BaseController, PlayedEvent {
  readonly activityRoomId: string;
  /** It is built with hearts now. */
  isActivityOpenRoom(roomId: string): boolean;
  inActivityRoom(): boolean;
}

/** The event that opens a room of its own for a time. */
export const loverEvent = () => Entry.getController('ChapterActivityController');

declare module '#framework/Controllers' {
  interface Controllers {
    ChapterActivityController: RoomEvent;
  }
}
