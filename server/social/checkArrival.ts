import { EnErrorCode } from '#schema/apiMsg';
import { decode } from '#schema/codec';
import { UserResourceDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { Part } from '../save/SaveChange';

/**
 * The game takes the goods of mails and notices itself, and notes their ids in the same save. Until that save is here
 * they can still get lost, or another device can go on without them: the mail stays open.
 */
export function checkArrival({ save }: Account, road: 'mailId' | 'noticeId', id: string): void {
  const { orderData } = decode(UserResourceDataSchema, save.parts.get(Part.Resources) ?? new Uint8Array());
  if (!orderData?.[road].includes(id))
    throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, `the save does not hold the goods of ${id} yet`);
}
