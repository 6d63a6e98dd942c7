import { EnErrorCode } from '#schema/apiMsg';
import { UserResourceDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

/** Ids of mails or notices whose rewards are in the uploaded save. */
export const takenIdsOf = ({ save }: Account, list: 'mailId' | 'noticeId'): readonly string[] =>
  readPart(save.parts, Part.Resources, UserResourceDataSchema).orderData?.[list] ?? [];

/**
 * Throws if the save does not contain the rewards of this mail or notice yet.
 * The game adds these rewards itself. Before they are uploaded they can still be lost, so the mail must stay.
 */
export function checkRewardsUploaded(account: Account, list: 'mailId' | 'noticeId', id: string): void {
  if (!takenIdsOf(account, list).includes(id))
    throw new Refusal(
      EnErrorCode.CODE_INVALID_SYNC_STATE,
      `the uploaded save does not contain the rewards of ${id} yet`,
    );
}
