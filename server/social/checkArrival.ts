import { EnErrorCode } from '#schema/apiMsg';
import { UserResourceDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

/** Ids of what the player has taken, as the save tells that is here. */
export const receiptsOf = ({ save }: Account, road: 'mailId' | 'noticeId'): readonly string[] =>
  readPart(save.parts, Part.Resources, UserResourceDataSchema).orderData?.[road] ?? [];

/**
 * The game takes the goods of mails and notices itself, and notes their ids in the same save. Until that save is here
 * they can still get lost, or another device can go on without them: the mail stays open.
 */
export function checkArrival(account: Account, road: 'mailId' | 'noticeId', id: string): void {
  if (!receiptsOf(account, road).includes(id))
    throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, `the save does not hold the goods of ${id} yet`);
}
