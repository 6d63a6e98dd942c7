import { make } from '#schema/codec';
import { type NcUserSaveData, NsUserSaveDataSchema } from '#schema/pb';
import { applyUpload } from '../save/applyUpload';
import { servedSave } from '../save/servedSave';
import type { Answer, Request } from './Request';

export function serveUserData({ account }: Request): Answer {
  return { parts: [servedSave(account)] };
}

export function saveUserData({ account, body }: Request<NcUserSaveData>): Answer {
  return { parts: [make(NsUserSaveDataSchema)], ...applyUpload(account, body) };
}
