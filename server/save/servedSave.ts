import { make } from '#schema/codec';
import { type NsUserData, NsUserDataSchema, type UserData, UserPlayerDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { joinSave } from './saveParts';

/** Returns the save as it is sent to the player. */
export function servedSave({ uid, save }: Account): NsUserData & { readonly data: UserData } {
  const { version } = save;
  const data = joinSave(save.parts);
  // The game already has the token, because it has signed the request with it.
  const known = { userId: uid, userToken: '', isNew: false };
  data.playerData = Object.assign(data.playerData ?? make(UserPlayerDataSchema), known);
  return Object.assign(make(NsUserDataSchema, { version }), { data });
}
