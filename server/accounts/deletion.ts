import { DAY } from '../league/calendar';
import { readPart } from '../save/readPart';
import { type Account, noRecords } from './Account';

/** A deleted account without another upload is removed after this time. */
export const DELETION_SECONDS = 15 * DAY;

/** True if the player has finished the first tutorial. Deleting the account resets this. */
const hasProgress = ({ save }: Account): boolean => readPart(save.parts, 'playerData').noviceGuideOver === true;

/** True if the upload that has changed `before` to `account` is the first one of a new game in a deleted account. */
export const isNewGame = (before: Account, account: Account): boolean =>
  before.deletionTime !== undefined && !hasProgress(account);

/**
 * Returns the account after an upload that may delete it. The first upload without progress only notes the time: if its
 * response gets lost, the player still has the game. The next upload decides.
 */
export function withDeletion(before: Account, account: Account, now: number): Account {
  if (isNewGame(before, account)) return withoutRecords(account);
  const deletionTime = hasProgress(before) && !hasProgress(account) ? now : undefined;
  return { ...account, deletionTime };
}

/** Deletes everything except the save, the payments, and what the player needs to log in. */
function withoutRecords(account: Account): Account {
  const { uid, token, channelKey, created, lastSeen, ban, save, orders, credit, offers, receipts, gainsLogged } =
    account;
  const kept = { uid, token, channelKey, created, lastSeen, ban, save, orders, credit, offers, receipts, gainsLogged };
  return { ...noRecords, ...kept, claimed: [] };
}
