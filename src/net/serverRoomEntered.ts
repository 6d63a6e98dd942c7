import { Moment } from '#framework/hooks/Moment';
import type { SingleRoomState } from './SingleRoomState';

/** Emitted after each login, with the state of the server room. At the first login, some managers do not exist yet. */
export const serverRoomEntered = new Moment<[state: SingleRoomState]>([
  'ActivityManager',
  'LoginNoticeViewController',
  'Rankings',
]);
