import { randomUUID } from 'node:crypto';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnRewardType,
  EnUserResourceType,
  type NcIapBuy,
  NcIapBuySchema,
  type NcIapFinishBuy,
  NcIapFinishBuySchema,
  type NcIapSearchBillOrder,
  NcIapSearchBillOrderSchema,
  NsIapBuySchema,
  NsIapFinishBuySchema,
  NsIapSearchBillOrderSchema,
  NsStoreCardDataSchema,
} from '#schema/pb';
import type { Account, Order } from '../accounts/Account';
import type { GameTables, Reward } from '../GameTables';
import { Refusal } from '../Refusal';
import { isPaid, withGrant } from '../save/applyUpload';
import { Part, SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { type Answer, handle, type Request } from './Request';

export const purchases = [
  handle(NcIapBuySchema, buy),
  handle(NcIapSearchBillOrderSchema, searchOrders),
  handle(NcIapFinishBuySchema, finishBuy),
];

const rewardTypes: { readonly [resource: number]: EnRewardType | undefined } = {
  [EnUserResourceType.RES_TYPE_STAR]: EnRewardType.REWARD_TYPE_STAR,
  [EnUserResourceType.RES_TYPE_POWER]: EnRewardType.REWARD_TYPE_POWER,
  [EnUserResourceType.RES_TYPE_DIAMOND]: EnRewardType.REWARD_TYPE_DIAMOND,
  [EnUserResourceType.RES_TYPE_COIN]: EnRewardType.REWARD_TYPE_COIN,
};

const MOST_OPEN = 50;

const claimOf = (order: Order): string => `order:${order.orderId}`;

/** Opens an order at the server's own price. */
function buy({ account, body, tables }: Request<NcIapBuy>): Answer {
  const { pointType, pid } = body;
  const goods = tables.goods(pointType, pid);
  if (!goods || !rewardsOf(tables, pointType, pid)) {
    throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, `no goods "${pid}" of point ${pointType} are for sale`);
  }
  const order: Order = { orderId: randomUUID(), pointType, pid, amount: goods.price, state: 'open' };
  const part = make(NsIapBuySchema, {
    orderId: order.orderId,
    pid,
    pointType,
    amount: goods.price,
    pname: pid,
    pdesc: pid,
  });
  return { parts: [part], account: { ...account, orders: [...withoutOldest(account.orders), order] } };
}

/** Whoever turns back at the till leaves an order open; too many of them would only make the account heavy. */
function withoutOldest(orders: readonly Order[]): readonly Order[] {
  const open = orders.filter((order) => order.state === 'open');
  return open.length < MOST_OPEN ? orders : orders.filter((order) => order !== open[0]);
}

/** Lists what was paid and not finished, the oldest first; the goods of what was not delivered yet enter the save. */
function searchOrders({ account, tables }: Request<NcIapSearchBillOrder>): Answer {
  const paid = account.orders.filter((order) => order.state === 'paid');
  const orders = paid.map((order) => ({ ...order, rewards: rewardsOf(tables, order.pointType, order.pid) ?? [] }));
  const parts = [make(NsIapSearchBillOrderSchema, { orders: orders.map(({ state, ...listed }) => listed) })];
  // One at a time: a delivery must have arrived before the next one is made.
  const due = paid.find((order) => !isPaid(account, claimOf(order)));
  if (!due) return { parts };
  const change = new SaveChange(account.save.parts);
  for (const reward of goodsOf(tables, due.pointType, due.pid) ?? []) change.take(reward);
  const delivered = withGrant(account, change.changed(), claimOf(due));
  return { parts: [...parts, servedSave(delivered, [Part.Resources, Part.Property])], account: delivered };
}

/** Closes an order; closing it twice is fine. */
function finishBuy({ account, body }: Request<NcIapFinishBuy>): Answer {
  const order = account.orders.find((each) => each.orderId === body.orderId);
  if (!order) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `no order ${body.orderId}`);
  if (!account.claimed.includes(claimOf(order))) {
    throw new Refusal(
      EnErrorCode.CODE_IAP_ORDER_STATE_NOT_MATCH,
      `the goods of order ${order.orderId} have not arrived`,
    );
  }
  const parts = [
    make(NsIapFinishBuySchema, { linkOrder: '' }),
    make(NsStoreCardDataSchema, { list: account.storeCards }),
  ];
  const orders = account.orders.map((each) => (each === order ? { ...each, state: 'finished' as const } : each));
  return { parts, account: { ...account, orders } };
}

/** The moment of payment, as a payment service would report it. */
export function markPaid(account: Account, orderId: string): Account {
  const orders = account.orders.map((each) => {
    return each.orderId === orderId && each.state === 'open' ? { ...each, state: 'paid' as const } : each;
  });
  return { ...account, orders };
}

function goodsOf(tables: GameTables, pointType: number, pid: string): readonly Reward[] | undefined {
  const goods = tables.goods(pointType, pid);
  return goods && tables.bundle(goods.bundle);
}

/** The goods as the client shows them; nothing when one of them has no such form, for such an order would block all. */
function rewardsOf(tables: GameTables, pointType: number, pid: string) {
  const rewards = goodsOf(tables, pointType, pid)?.map((reward) => {
    if (reward.kind === 'item')
      return { type: EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId: reward.itemId, amount: reward.amount };
    return { type: rewardTypes[reward.resource], itemId: '', amount: reward.amount };
  });
  return rewards?.every((reward) => reward.type !== undefined) ? rewards : undefined;
}
