import type { Account } from '../accounts/Account';
import { type PaymentContext, withPayment } from './payment';

/**
 * The player's credit: money that was paid in advance, for example on WeChat, and refunds. Purchases can be paid with
 * it.
 */
export interface Credit {
  readonly fen: number;
  /** Id of the purchase that `payFromCredit` pays. */
  readonly orderId?: string;
}

/** Pays the order of `credit.orderId` if it is still open and the credit is high enough. */
export function payFromCredit(account: Account, context: PaymentContext): Account {
  const { fen, orderId } = account.credit;
  const order = account.orders.find((each) => each.orderId === orderId);
  if (order?.state !== 'open' || order.amount > fen) return account;
  return withPayment({ ...account, credit: { fen: fen - order.amount } }, order.orderId, context);
}
