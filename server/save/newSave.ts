import { make } from '#schema/codec';
import { UserDataSchema } from '#schema/pb';
import type { StoredSave } from '../accounts/Account';
import { type SaveParts, splitSave } from './saveParts';

/**
 * Creates the first save of an account. The player starts with the progress in `played`, or with a new game if it is
 * missing.
 */
export function newSave(watchedStory: boolean, played?: SaveParts): StoredSave {
  if (played) return { version: 1, sign: '', parts: played };
  return { version: 0, sign: '', parts: splitSave(make(UserDataSchema, { playerData: { watchedStory } })) };
}
