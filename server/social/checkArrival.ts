import { EnErrorCode } from '#schema/apiMsg';
import { UserResourceDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

/** Ids of mails or announcements whose rewards are in the uploaded save. */
export const takenIdsOf = ({ save }: Account, list: 'mailId' | 'noticeId'): readonly string[] =>
  readPart(save.parts, Part.Resources, UserResourceDataSchema).orderData?.[list] ?? [];

/**
 * Throws if the save does not contain the rewards of this mail or announcement yet.
 * The game adds these rewards itself. They can be lost until they are uploaded, so the server must still offer them.
 */
export function checkRewardsUploaded(account: Account, list: 'mailId' | 'noticeId', id: string): void {
  if (!takenIdsOf(account, list).includes(id))
    throw new Refusal(
      EnErrorCode.CODE_INVALID_SYNC_STATE,
      `the uploaded save does not contain the rewards of ${id} yet`,
    );
}
