import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import type { GameTables } from '../GameTables';
import { findLetter } from './letters';
import { mailOf, withMail } from './Mail';

/** The game offers a prize for this many seconds. After that, the server sends the prize by mail. */
const OFFER_SECONDS = 7 * 86_400;

/** Sends rewards of rankings by mail if the player has not claimed them within a week. */
export function withMailedRewards(account: Account, now: number, tables: GameTables): Account {
  const letter = findLetter('prize');
  const open = account.settlements.filter(
    ({ sRecordId, propsId }) => tables.bundle(propsId)?.length && !isGranted(account, `rank:${sRecordId}`),
  );
  const isForgotten = ({ offeredSince = now }) => offeredSince + OFFER_SECONDS <= now;
  if (!letter || open.every((each) => each.offeredSince !== undefined && !isForgotten(each))) return account;

  const settlements = account.settlements.map((each) => ({ offeredSince: now, ...each }));
  return open.filter(isForgotten).reduce(
    (kept: Account, { rank, propsId, sRecordId }) => {
      const content = letter.content.replace('{rank}', String(rank));
      const sent = withMail(kept, mailOf({ ...letter, content, rewards: propsId }, now, tables));
      return { ...sent, claimed: [...sent.claimed, `rank:${sRecordId}`] };
    },
    { ...account, settlements },
  );
}
