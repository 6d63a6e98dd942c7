/*
 * Without a PlayerManager instance the right side is undefined, so no string id matches.
 */
import { PlayerManager } from './PlayerManager';

export const isMe = ({ userId }: { readonly userId: string }): boolean =>
  userId === PlayerManager.instance?.userData.userId;
