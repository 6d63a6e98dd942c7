import type { Account } from '../accounts/Account';
import { readPart } from '../save/readPart';

/** Returns the ids of the mails or purchases that the uploaded save marks as taken. */
export const takenIdsOf = ({ save }: Account, list: 'mailId' | 'storeOrder'): readonly string[] =>
  readPart(save.parts, 'resourceData').orderData?.[list] ?? [];
