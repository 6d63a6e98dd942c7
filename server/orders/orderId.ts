import { randomBytes } from 'node:crypto';
import type { Account } from '../accounts/Account';

/**
 * Creates the id of a purchase order. It starts with the player's uid, so that a late payment can be matched to the
 * player even if the order was removed.
 * It has at most 32 characters, because WeChat accepts no longer ones.
 */
export const newOrderId = (uid: string): string => `${uid}-${randomBytes(14).toString('base64url')}`;

/** True if this purchase order is from this player, even if the server has removed the order. */
export const hasMadeOrder = ({ uid }: Account, orderId: string): boolean => orderId.startsWith(`${uid}-`);
