import type { Account, Order } from '../accounts/Account';
import { type PaymentContext, withChangedOrder, withCredit, withPayment } from './payment';

/**
 * The player's credit: money that was paid in advance, for example on WeChat, and refunds. Purchases can be paid with
 * it.
 */
export interface Credit {
  readonly fen: number;
  /** Only in older accounts: id of the latest order on WeChat, which has no `topUp`. */
  readonly orderId?: string;
}

/**
 * Credit that the player must buy for an order, because the price is higher than the credit. The money can arrive long
 * after the payment.
 */
export interface TopUp {
  readonly fen: number;
  /** Result of the payment as reported by the game. undefined if the game has not reported any. */
  readonly result?: 'paid' | 'cancelled' | undefined;
}

/** Credit in fen that the player can spend. The rest is needed for orders whose top-up was paid, but has not arrived. */
export function freeCredit({ credit, orders }: Account): number {
  const reserved = orders
    .filter((order) => order.state === 'open' && order.topUp?.result === 'paid')
    .reduce((sum, { amount, topUp }) => sum + Math.max(0, amount - (topUp?.fen ?? 0)), 0);
  return Math.max(0, credit.fen - reserved);
}

/** Pays an open order with the player's credit, which must be high enough. */
export function payWithCredit(account: Account, order: Order, context: PaymentContext): Account {
  const credit = { fen: account.credit.fen - order.amount };
  return withPayment({ ...account, credit }, order.orderId, context);
}

/** Stores the result of a payment for credit, as reported by the game. */
export function withTopUpResult(account: Account, order: Order, result: TopUp['result']): Account {
  const { topUp } = order;
  return topUp ? withChangedOrder(account, { ...order, topUp: { ...topUp, result } }) : account;
}

/**
 * Adds credit that the player has bought, and pays the order for which it was bought. If there is none, tells the player
 * by mail.
 */
export function withTopUp(account: Account, fen: number, context: PaymentContext): Account {
  const order = orderOfTopUp(account, fen);
  if (!order) return withCredit(account, fen, context);
  const total = account.credit.fen + fen;
  if (total >= order.amount) return payWithCredit({ ...account, credit: { fen: total } }, order, context);
  // The credit was spent meanwhile. The order must not get the money of a later top-up.
  const { topUp: _, ...unpaid } = order;
  return withCredit(withChangedOrder(account, unpaid), fen, context);
}

/**
 * Finds the order for which the player has bought this amount of credit. WeChat does not name the order. An order whose
 * payment the game has confirmed comes first, an order that the player has cancelled comes last.
 */
function orderOfTopUp({ orders, credit }: Account, fen: number): Order | undefined {
  const waiting = orders.filter(
    ({ state, topUp, orderId }) => state === 'open' && (topUp ? topUp.fen === fen : orderId === credit.orderId),
  );
  const latest = (result: TopUp['result']) => waiting.findLast(({ topUp }) => topUp?.result === result);
  return latest('paid') ?? latest(undefined) ?? latest('cancelled');
}

/**
 * Pays the order for which an older server has received credit. That server stored the order's id in the credit, and
 * paid the order at the next request.
 */
export function payFromCredit(account: Account, context: PaymentContext): Account {
  const { fen, orderId } = account.credit;
  const order = account.orders.find((each) => each.orderId === orderId);
  return order?.state === 'open' && order.amount <= fen ? payWithCredit(account, order, context) : account;
}
