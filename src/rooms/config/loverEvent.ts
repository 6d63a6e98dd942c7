import { Entry } from '#framework/Entry';

/** The event that opens a room of its own for a time, as far as the rooms ask it. */
export interface LoverEvent {
  readonly activityRoomId: string;
  readonly isActivityOpen: boolean;
  readonly activity?: { isOnline(): boolean; isOnlineButNotOpen(): boolean };
  activityCanPlay(): boolean;
  isActivityOpenRoom(roomId: string): boolean;
}

export const loverEvent = (): LoverEvent | undefined => Entry.getController('ChapterActivityController');
