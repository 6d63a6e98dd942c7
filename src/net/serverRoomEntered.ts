import { Moment } from '#framework/Moment';
import type { SingleRoomState } from './SingleRoomState';

/**
 * Emitted after each login with the state of the server room. At the start of the game, not all managers exist at this
 * moment.
 */
export const serverRoomEntered = new Moment<[state: SingleRoomState]>([
  'ActivityManager',
  'LoginNoticeViewController',
  'Rankings',
]);
