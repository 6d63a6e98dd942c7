import { make } from '#schema/codec';
import { UserDataSchema } from '#schema/pb';
import type { StoredSave } from '../accounts/Account';
import { type SaveParts, splitSave } from './saveParts';

/**
 * Creates the first save of an account. The player starts with the progress in `played`, or with a new game if it is
 * missing.
 */
export function newSave(userId: string, userToken: string, watchedStory: boolean, played?: SaveParts): StoredSave {
  if (played) return { version: 1, sign: '', parts: played };
  const playerData = { userId, userToken, level: 1, version: 0, isNew: false, noviceCheck: true, watchedStory };
  return { version: 0, sign: '', parts: splitSave(make(UserDataSchema, { playerData })) };
}
