import type { Gift } from '../../accounts/Account';
import { claimOf } from '../../gifts/GiftBook';
import { isGranted } from '../../save/applyUpload';
import type { Friend } from './Friend';

/** Of the gifts that he has made, those that nobody holds yet; a friend names whom they can still be for. */
export function waitingGifts<Kind extends Gift>(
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
