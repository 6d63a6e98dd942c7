import { appStoreProductId } from '#platform/pay/storePrices';
import { EnErrorCode } from '#schema/apiMsg';
import type { Account, Order } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { letterOf } from '../social/letters';
import { withMail } from '../social/Mail';
import { ownsTrack, runNumber } from './passTracks';
import { payTagAfter } from './payTag';
import { isHadForGood } from './rights';

/** What a payment needs of the server. */
export interface Till {
  readonly tables: GameTables;
  /** Seconds. */
  readonly now: number;
}

/** The moment of payment, as a payment service would report it. Once paid, an order stays so. */
export function withPayment(account: Account, orderId: string, till: Till): Account {
  const order = account.orders.find((each) => each.orderId === orderId);
  if (!order) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `no order ${orderId}`);
  if (order.state !== 'open') return account;
  // He may have ordered it in two tills and paid in both.
  if (isHad(account, order)) return withReturned(account, order, till);
  return {
    ...account,
    payTag: payTagAfter(account.payTag, order.amount, till.tables),
    orders: inState(account, order, 'paid'),
  };
}

/** Money that brought nothing stays the player's, and a letter tells him of it. */
export function withReturned(account: Account, order: Order, till: Till): Account {
  return withCredit({ ...account, orders: inState(account, order, 'returned') }, order.amount, till);
}

export function withCredit(account: Account, fen: number, { tables, now }: Till): Account {
  const letter = letterOf('credit', now, tables);
  const content = letter.content.replace('{price}', String(fen / 100));
  const credit = { ...account.credit, fen: account.credit.fen + fen };
  return withMail({ ...account, credit }, { ...letter, content });
}

function isHad(account: Account, { pid, rewards }: Order): boolean {
  const isOfThisRun = rewards.some(({ amount }) => amount === runNumber(account, pid));
  return isHadForGood(account, pid) || (isOfThisRun && ownsTrack(account, pid));
}

const inState = ({ orders }: Account, order: Order, state: Order['state']): readonly Order[] =>
  orders.map((each) => (each === order ? { ...order, state } : each));

/** Id of the App Store product that pays an order. */
export const appStoreProduct = ({ amount }: Order): string => appStoreProductId(amount / 100);
