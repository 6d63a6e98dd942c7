import { appStoreProductId } from '#platform/pay/storePrices';
import { EnErrorCode } from '#schema/apiMsg';
import type { Account, Order } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { md5 } from '../sign';
import { letterOf } from '../social/letters';
import { withMail } from '../social/Mail';
import { ownsTrack, runNumber } from './passTracks';
import { payTagAfter } from './payTag';
import { isBoughtForGood } from './rights';

export interface PaymentContext {
  readonly tables: GameTables;
  /** Unix time in seconds. */
  readonly now: number;
}

/** Marks an open order as paid. If the player owns the goods already, the price is refunded. */
export function withPayment(account: Account, orderId: string, context: PaymentContext): Account {
  const order = account.orders.find((each) => each.orderId === orderId);
  if (!order) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `unknown order ${orderId}`);
  if (order.state !== 'open') return account;
  // The player may have paid for the same goods twice, for example on two devices.
  if (isOwnedAlready(account, order)) return withRefund(account, order, context);
  return {
    ...account,
    payTag: payTagAfter(account.payTag, order.amount, context.tables),
    orders: withOrderState(account, order, 'paid'),
  };
}

/**
 * Sells the goods of an order for credit. If the credit is too low, keeps the order as an offer. It replaces the last offer
 * for the same goods.
 */
export function payWithCredit(account: Account, order: Order, context: PaymentContext): Account {
  const { fen } = account.credit;
  const offers = account.offers.filter((offer) => !isForSameGoods(offer, order));
  if (fen < order.amount) return { ...account, offers: [...offers, order] };
  const credit = { fen: fen - order.amount };
  return withPayment({ ...account, credit, offers, orders: [...account.orders, order] }, order.orderId, context);
}

type Goods = Pick<Order, 'pointType' | 'pid'>;

export const isForSameGoods = (goods: Goods, others: Goods): boolean =>
  goods.pointType === others.pointType && goods.pid === others.pid;

/**
 * Adds money that the player has paid to WeChat to the credit. WeChat can report the same payment several times, each time
 * with the same `paymentId`.
 */
export function withCredit(account: Account, fen: number, paymentId: string): Account {
  const receipt = md5(paymentId);
  if (account.receipts.includes(receipt)) return account;
  return {
    ...account,
    receipts: [...account.receipts, receipt],
    credit: { fen: account.credit.fen + fen },
  };
}

export function withRefund(account: Account, order: Order, context: PaymentContext): Account {
  return withRefundLetter({ ...account, orders: withOrderState(account, order, 'returned') }, order.amount, context);
}

/**
 * Tells the player by mail that the store returns the money of a payment. This server has no real money, so it only
 * writes the letter.
 */
export function withRefundLetter(account: Account, fen: number, { tables, now }: PaymentContext): Account {
  const letter = letterOf('refund', now, tables);
  return withMail(account, { ...letter, content: letter.content.replace('{price}', String(fen / 100)) });
}

function isOwnedAlready(account: Account, { pid, rewards }: Order): boolean {
  const isOfThisRun = rewards.some(({ amount }) => amount === runNumber(account, pid));
  return isBoughtForGood(account, pid) || (isOfThisRun && ownsTrack(account, pid));
}

const withOrderState = ({ orders }: Account, order: Order, state: Order['state']): readonly Order[] =>
  orders.map((each) => (each === order ? { ...order, state } : each));

/**
 * Id of the App Store product with which the player pays this order. Orders with the same price have the same product.
 */
export const appStoreProduct = ({ amount }: Order): string => appStoreProductId(amount / 100);
