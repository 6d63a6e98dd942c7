import type { Gift } from '../../accounts/Account';
import { claimOf } from '../../gifts/GiftBook';
import { isGranted } from '../../save/applyUpload';
import type { Friend } from './Friend';

/**
 * Gifts of this player that no other player has received yet. With `taker`, only those that this player can still take.
 */
export function untakenGifts<Kind extends Gift>(
  giver: Friend,
  gifts: readonly Kind[],
  taker?: Friend,
): readonly Kind[] {
  const { account, server } = giver;
  return gifts.filter(({ claim, recordId, takenBy }) => {
    const owner = takenBy && server.accounts.find(takenBy);
    const isHad = owner && isGranted(owner, claimOf(recordId));
    return isGranted(account, claim) && !isHad && (!taker || !takenBy || takenBy === taker.account.uid);
  });
}
