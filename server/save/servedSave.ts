import { make } from '#schema/codec';
import { type NsUserData, NsUserDataSchema, type UserData } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { joinSave } from './saveParts';

/** Returns the save as it is sent to the player. */
export const servedSave = ({ save: { version, parts } }: Account): NsUserData & { readonly data: UserData } =>
  Object.assign(make(NsUserDataSchema, { version }), { data: joinSave(parts) });
