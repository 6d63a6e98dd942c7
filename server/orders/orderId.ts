import { randomUUID } from 'node:crypto';
import type { Account } from '../accounts/Account';

/** Starts with the player's uid, so that a late payment finds its player when the order itself is forgotten. */
export const newOrderId = (uid: string): string => `${uid}-${randomUUID()}`;

/** True if this player has made the order, also if it is forgotten by now. */
export const hasMadeOrder = ({ uid, orders }: Account, orderId: string): boolean =>
  orderId.startsWith(`${uid}-`) || orders.some((order) => order.orderId === orderId);
