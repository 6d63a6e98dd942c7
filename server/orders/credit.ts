import type { Account } from '../accounts/Account';
import { type Till, withPayment } from './payment';

/** Some runtimes sell the player credit, and the game server takes its price from there. */
export interface Credit {
  readonly fen: number;
  /** The order that waits for more. */
  readonly orderId?: string;
}

/** The waiting order is paid once the credit lasts for it, unless it was paid otherwise. */
export function payFromCredit(account: Account, till: Till): Account {
  const { fen, orderId } = account.credit;
  const order = account.orders.find((each) => each.orderId === orderId);
  if (order?.state !== 'open' || order.amount > fen) return account;
  return withPayment({ ...account, credit: { fen: fen - order.amount } }, order.orderId, till);
}
