import { make } from '#schema/codec';
import { EnMid, NsUserLoginSchema } from '#schema/pb';
import { nameOf } from '../accounts/nameOf';
import type { Handler, HandlerResult, Request } from './Request';

/** Confirms a login. The response contains no token: the request is signed, so the client has the token already. */
function login({ account: { uid } }: Request): HandlerResult {
  return {
    parts: [make(NsUserLoginSchema, { uid, token: '', avatarUrl: '', nickName: nameOf(uid), isNew: false })],
  };
}

/** All login requests have the same handler. */
export const logins = Object.values(EnMid)
  .filter((id) => typeof id === 'number')
  .filter((id) => /^MID_NC_.*_LOGIN$/.test(EnMid[id]))
  .map((id): [EnMid, Handler] => [id, login]);
