import { make } from '#schema/codec';
import { UserDataSchema } from '#schema/pb';
import type { StoredSave } from '../accounts/Account';
import { splitSave } from './saveParts';

/** The first save: it names its owner, so that a browser gives up the save of whoever played there before. */
export function newSave(userId: string, userToken: string, watchedStory: boolean): StoredSave {
  const playerData = { userId, userToken, level: 1, version: 0, isNew: false, noviceCheck: true, watchedStory };
  return { version: 0, sign: '', parts: splitSave(make(UserDataSchema, { playerData })) };
}
