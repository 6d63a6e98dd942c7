import { make } from '#schema/codec';
import { EnMid, type NcUserSaveData, NcUserSaveDataSchema, NsUserSaveDataSchema } from '#schema/pb';
import { withSupportGifts } from '../gifts/supportGifts';
import { applyUpload } from '../save/applyUpload';
import { Part } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { type Handler, type HandlerResult, handle, type Request } from './Request';

export const userData: [EnMid, Handler][] = [
  [EnMid.MID_NC_USER_DATA, serveUserData],
  handle(NcUserSaveDataSchema, saveUserData),
];

function serveUserData({ account }: Request): HandlerResult {
  return { parts: [servedSave(account)] };
}

function saveUserData({ account, body, world }: Request<NcUserSaveData>): HandlerResult {
  const upload = applyUpload(account, body, world.clock.now());
  const given = withSupportGifts(upload.account);
  const answer = make(NsUserSaveDataSchema);
  if (given.save === upload.account.save) return { ...upload, parts: [answer], account: given };
  return { ...upload, parts: [answer, servedSave(given, [Part.Resources, Part.Property])], account: given };
}
