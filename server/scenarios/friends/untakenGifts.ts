import type { Gift } from '../../accounts/Account';
import { claimOf } from '../../gifts/GiftBook';
import { isGranted } from '../../save/applyUpload';
import type { Friend } from './Friend';

/**
 * Returns the giver's gifts that no other player has received yet. With `taker`, only those that the taker can still
 * receive.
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
