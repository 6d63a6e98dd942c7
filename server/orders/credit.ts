import type { Account } from '../accounts/Account';
import { type PaymentContext, withPayment } from './payment';

/** Money that a player has bought at the runtime, for example on WeChat. The game server takes prices from it. */
export interface Credit {
  readonly fen: number;
  /** Order that is paid as soon as the credit is high enough. */
  readonly orderId?: string;
}

/** Pays the noted order if it is still open and the credit is high enough. */
export function payFromCredit(account: Account, context: PaymentContext): Account {
  const { fen, orderId } = account.credit;
  const order = account.orders.find((each) => each.orderId === orderId);
  if (order?.state !== 'open' || order.amount > fen) return account;
  return withPayment({ ...account, credit: { fen: fen - order.amount } }, order.orderId, context);
}
