import { EnErrorCode } from '#schema/apiMsg';
import { UserResourceDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

/** Ids of the mails, announcements or purchases that the uploaded save marks as taken. */
export const takenIdsOf = ({ save }: Account, list: 'mailId' | 'noticeId' | 'storeOrder'): readonly string[] =>
  readPart(save.parts, Part.Resources, UserResourceDataSchema).orderData?.[list] ?? [];

/**
 * Throws if the uploaded save does not mark this mail or announcement as taken yet.
 * Until then, the game can lose the rewards, so the server must still offer them.
 */
export function checkRewardsUploaded(account: Account, list: 'mailId' | 'noticeId', id: string): void {
  if (!takenIdsOf(account, list).includes(id))
    throw new Refusal(
      EnErrorCode.CODE_INVALID_SYNC_STATE,
      `the uploaded save does not contain the rewards of ${id} yet`,
    );
}
