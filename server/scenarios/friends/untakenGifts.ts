import type { Gift } from '../../accounts/Account';
import { isGranted } from '../../accounts/isGranted';
import { claimOf } from '../../gifts/claimOf';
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
  const { server } = giver;
  return gifts.filter(({ recordId, takenBy }) => {
    const owner = takenBy && server.accounts.find(takenBy);
    const isHad = owner && isGranted(owner, claimOf(recordId));
    return !isHad && (!taker || !takenBy || takenBy === taker.account.uid);
  });
}
