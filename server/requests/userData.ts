import { make } from '#schema/codec';
import { EnMid, type NcUserSaveData, NcUserSaveDataSchema, NsUserSaveDataSchema } from '#schema/pb';
import { applyUpload } from '../save/applyUpload';
import { servedSave } from '../save/servedSave';
import { type Answer, type Handler, handle, type Request } from './Request';

export const userData: [EnMid, Handler][] = [
  [EnMid.MID_NC_USER_DATA, serveUserData],
  handle(NcUserSaveDataSchema, saveUserData),
];

function serveUserData({ account }: Request): Answer {
  return { parts: [servedSave(account)] };
}

function saveUserData({ account, body, world }: Request<NcUserSaveData>): Answer {
  return { parts: [make(NsUserSaveDataSchema)], ...applyUpload(account, body, world.clock.now()) };
}
