import { make } from '#schema/codec';
import { NsUserLoginSchema } from '#schema/pb';
import type { Answer, Request } from './Request';

/** A login of somebody who has a seat already: the account stays the one that it was. */
export function login({ account }: Request): Answer {
  const { uid, token } = account;
  return {
    parts: [make(NsUserLoginSchema, { uid, token, avatarUrl: '', nickName: `P${uid.slice(-4)}`, isNew: false })],
  };
}
