import { make } from '#schema/codec';
import { EnMid, NsUserLoginSchema } from '#schema/pb';
import { nameOf } from '../accounts/nameOf';
import type { Answer, Handler, Request } from './Request';

/** A login of somebody who has signed it: the account stays the one that it was, and its token need not be told. */
function login({ account: { uid } }: Request): Answer {
  return {
    parts: [make(NsUserLoginSchema, { uid, token: '', avatarUrl: '', nickName: nameOf(uid), isNew: false })],
  };
}

/** The ways to log in differ only in their ids here. */
export const logins = Object.values(EnMid)
  .filter((id) => typeof id === 'number')
  .filter((id) => /^MID_NC_.*_LOGIN$/.test(EnMid[id]))
  .map((id): [EnMid, Handler] => [id, login]);
