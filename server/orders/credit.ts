import type { Account, Order } from '../accounts/Account';
import { type PaymentContext, withChangedOrder, withMoneyLetter, withPayment } from './payment';

/** The player's credit: money that was paid in advance on WeChat. Only purchases on WeChat can be paid with it. */
export interface Credit {
  readonly fen: number;
  /**
   * Amounts in fen that the player has bought since the last call of `payWithTopUps`. They are not part of `fen` yet.
   */
  readonly topUps: readonly number[];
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

/**
 * If the credit is lower than the price of an order, the player pays the rest. Meanwhile the credit is kept for this order
 * for so many seconds, by the result of the payment.
 */
const RESERVATION_SECONDS = { paid: 86_400, unknown: 600, cancelled: 0 };

/** Credit in fen that the player can spend now. The rest is kept for other orders. */
export function freeCredit({ credit, orders }: Account, now: number): number {
  const reserved = orders
    .filter(
      ({ state, time, topUp }) => state === 'open' && time + RESERVATION_SECONDS[topUp?.result ?? 'unknown'] > now,
    )
    .reduce((sum, { amount, topUp }) => sum + (topUp ? Math.max(0, amount - topUp.fen) : 0), 0);
  return Math.max(0, credit.fen - reserved);
}

/** Pays an open order with the player's credit, which must be high enough. */
export function payWithCredit(account: Account, order: Order, context: PaymentContext): Account {
  const credit = { ...account.credit, fen: account.credit.fen - order.amount };
  return withPayment({ ...account, credit }, order.orderId, context);
}

/** Stores the result of a payment for credit, as reported by the game. */
export function withTopUpResult(account: Account, order: Order | undefined, result: TopUp['result']): Account {
  return order?.topUp ? withChangedOrder(account, { ...order, topUp: { ...order.topUp, result } }) : account;
}

/**
 * Pays orders with the credit that the player has bought for them. If there is no order for an amount, it stays credit,
 * and the player is told by mail.
 */
export function payWithTopUps(account: Account, context: PaymentContext): Account {
  const { topUps } = account.credit;
  if (!topUps.length) return account;
  let paid: Account = { ...account, credit: { ...account.credit, topUps: [] } };
  for (const fen of topUps) {
    const order = orderOfTopUp(paid, fen);
    const credit = { ...paid.credit, fen: paid.credit.fen + fen };
    const withMoney = { ...paid, credit };
    paid = order ? payWithCredit(withMoney, order, context) : withMoneyLetter(withMoney, 'credit', fen, context);
  }
  return paid;
}

/**
 * Finds the order for which the player has bought this amount of credit. WeChat does not name the order. An order whose
 * payment the game has confirmed comes first, an order that the player has cancelled comes last.
 */
function orderOfTopUp({ orders, credit }: Account, fen: number): Order | undefined {
  const waiting = orders.filter(
    ({ state, topUp, amount }) => state === 'open' && topUp?.fen === fen && amount <= credit.fen + fen,
  );
  const latest = (result: TopUp['result']) => waiting.findLast(({ topUp }) => topUp?.result === result);
  return latest('paid') ?? latest(undefined) ?? latest('cancelled');
}
