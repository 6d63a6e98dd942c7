import { PlayerManager } from './PlayerManager';

/** The player himself, among those of whom a server tells. */
export const isMe = ({ userId }: { readonly userId: string }): boolean =>
  userId === PlayerManager.instance?.userData.userId;
