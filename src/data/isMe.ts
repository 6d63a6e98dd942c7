import { PlayerManager } from './PlayerManager';

/** True if an entry in a list of players is the player of this device. */
export const isMe = ({ userId }: { readonly userId: string }): boolean =>
  userId === PlayerManager.instance?.userData.userId;
