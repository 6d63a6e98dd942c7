import { UserResourceDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

/** Returns the ids of the mails or purchases that the uploaded save marks as taken. */
export const takenIdsOf = ({ save }: Account, list: 'mailId' | 'storeOrder'): readonly string[] =>
  readPart(save.parts, Part.Resources, UserResourceDataSchema).orderData?.[list] ?? [];
