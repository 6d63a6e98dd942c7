import { Moment } from '#framework/Moment';
import type { SingleRoomState } from './SingleRoomState';

/** A login has brought the room's state, before any manager exists: features keep what they start from. */
export const serverRoomEntered = new Moment<[state: SingleRoomState]>([
  'ActivityManager',
  'LoginNoticeViewController',
  'Rankings',
]);
