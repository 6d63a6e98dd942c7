/*
 * Serves an account's save on request and takes uploaded saves, which are applied at the world
 * clock's time and answered with a message that has no fields set.
 */
import { make } from '#schema/codec';
import { EnMid, type NcUserSaveData, NcUserSaveDataSchema, NsUserSaveDataSchema } from '#schema/pb';
import { applyUpload } from '../save/applyUpload';
import { servedSave } from '../save/servedSave';
import { type Handler, type HandlerResult, handle, type Request } from './Request';

export const userData: [EnMid, Handler][] = [
  [EnMid.MID_NC_USER_DATA, ({ account }) => ({ parts: [servedSave(account)] })],
  handle(NcUserSaveDataSchema, saveUserData),
];

function saveUserData({ account, body, world }: Request<NcUserSaveData>): HandlerResult {
  // `parts` stands after the spread, so it replaces any `parts` in the result of `applyUpload`.
  return { ...applyUpload(account, body, world.clock.now()), parts: [make(NsUserSaveDataSchema)] };
}
