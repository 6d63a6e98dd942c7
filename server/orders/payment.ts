import { EnErrorCode } from '#schema/apiMsg';
import type { Account, Order } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { payTagAfter } from './payTag';

/** The moment of payment, as a payment service would report it. Once paid, an order stays so. */
export function withPayment(account: Account, orderId: string, tables: GameTables): Account {
  const order = account.orders.find((each) => each.orderId === orderId);
  if (!order) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `no order ${orderId}`);
  if (order.state !== 'open') return account;
  return {
    ...account,
    payTag: payTagAfter(account.payTag, order.amount, tables),
    orders: account.orders.map((each) => (each === order ? { ...order, state: 'paid' } : each)),
  };
}

/** There, products are named by their price in yuan. */
export const appStoreProduct = ({ amount }: Order): string => `666${String(amount / 100).padStart(3, '0')}`;
