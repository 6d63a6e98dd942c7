import { make } from '#schema/codec';
import { UserDataSchema } from '#schema/pb';
import type { StoredSave } from '../accounts/Account';
import { type SaveParts, splitSave } from './saveParts';

/**
 * The first save: it names its owner, so that a browser gives up the save of whoever played there before. `played` is
 * that of somebody else to go on from.
 */
export function newSave(userId: string, userToken: string, watchedStory: boolean, played?: SaveParts): StoredSave {
  if (played) return { version: 1, sign: '', parts: played };
  const playerData = { userId, userToken, level: 1, version: 0, isNew: false, noviceCheck: true, watchedStory };
  return { version: 0, sign: '', parts: splitSave(make(UserDataSchema, { playerData })) };
}
