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

/** Pays an open order with the player's credit, which must be high enough. */
export function payWithCredit(account: Account, order: Order, context: PaymentContext): Account {
  return withPayment({ ...account, credit: { fen: account.credit.fen - order.amount } }, order.orderId, context);
}

/**
 * Pays an order with money that the player has paid to WeChat. WeChat can report the same payment several times, each
 * time with the same `orderId`. If the order was removed, is paid already or costs more, the money becomes credit.
 */
export function withWeChatMoney(account: Account, fen: number, orderId: string, context: PaymentContext): Account {
  const receipt = md5(orderId);
  if (account.receipts.includes(receipt)) return account;
  const known = { ...account, receipts: [...account.receipts, receipt] };
  const order = account.orders.find((each) => each.orderId === orderId);
  const withMoney = { ...known, credit: { fen: account.credit.fen + fen } };
  if (order?.state !== 'open' || order.amount > fen || isOwnedAlready(account, order))
    return withMoneyLetter(withMoney, 'credit', fen, context);
  return payWithCredit(withMoney, order, context);
}

export function withRefund(account: Account, order: Order, context: PaymentContext): Account {
  return withMoneyLetter(
    { ...account, orders: withOrderState(account, order, 'returned') },
    'refund',
    order.amount,
    context,
  );
}

/**
 * Tells the player by mail what has happened to a payment that brought no goods. The letter "refund" says that the store
 * returns the money. This server has no real money, so it only writes the letter.
 */
export function withMoneyLetter(
  account: Account,
  letterId: 'refund' | 'credit',
  fen: number,
  { tables, now }: PaymentContext,
): Account {
  const letter = letterOf(letterId, now, tables);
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
