import type { Message } from '@bufbuild/protobuf';
import { POINTS_GRANTED_BY_GAME } from '#platform/pay/pointsGrantedByGame';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnPayType,
  EnRewardType as Kind,
  type NcIapBuy,
  NcIapBuySchema,
  type NcIapFinishBuy,
  NcIapFinishBuySchema,
  type NcIapSearchBillOrder,
  NcIapSearchBillOrderSchema,
  type NsIapBuy,
  NsIapBuySchema,
  NsIapFinishBuySchema,
  NsIapNeedPaySchema,
  NsIapSearchBillOrderSchema,
  NsStoreCardDataSchema,
  type RewardItem,
} from '#schema/pb';
import type { Account, Order } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { runningSeason } from '../cards/season';
import { takeRewards } from '../cards/takeRewards';
import type { GameTables } from '../GameTables';
import { usableRewards } from '../orders/eventGoods';
import { newOrderId } from '../orders/orderId';
import {
  appStoreProduct,
  isForSameGoods,
  type PaymentContext,
  payWithCredit,
  withPayment,
  withRefund,
} from '../orders/payment';
import { withCards } from '../orders/rights';
import { goodsOf } from '../orders/sellers';
import { Refusal } from '../Refusal';
import { withGrant } from '../save/grant';
import { SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { takenIdsOf } from '../social/takenIdsOf';
import type { World } from '../World';
import { type HandlerResult, handle, type Request } from './Request';

export const purchases = [
  handle(NcIapBuySchema, buy),
  handle(NcIapSearchBillOrderSchema, searchOrders),
  handle(NcIapFinishBuySchema, finishBuy),
];

/** Types of rewards that the server does not add to the save when it delivers a purchase. */
const ADDED_BY_GAME: readonly Kind[] = [
  Kind.REWARD_TYPE_HOTSALE_CARD,
  Kind.REWARD_TYPE_NATIONAL_PASS,
  Kind.REWARD_TYPE_GROWTH_FUND,
  Kind.REWARD_TYPE_LIFELONG__FUND,
  Kind.REWARD_TYPE_FORTUNATE_CAT,
  Kind.REWARD_TYPE_SHORT_VIDEO,
  Kind.REWARD_TYPE_AVATAR_BOX,
  Kind.REWARD_TYPE_BUSINESS_CARD,
  Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE,
  Kind.REWARD_TYPE_ZODIAC,
];

const MAX_OPEN_ORDERS = 100;
/** Seconds for which an unpaid order is always kept, because its payment can arrive late. */
const MIN_OPEN_SECONDS = 86_400;
/** Offer id that the game passes to WeChat when the player buys credit. */
const CREDIT_OFFER_ID = 'play-money';

const claimOf = (order: Order): string => `order:${order.orderId}`;

function buy(request: Request<NcIapBuy>): HandlerResult {
  const { account, body } = request;
  if (body.payType === EnPayType.PAY_TYPE_WX_MIDAS) return sellForCredit(request);
  const order = createOrder(request);
  const part = orderPart(order, body);
  if (body.payType === EnPayType.PAY_TYPE_IOS_NATIVE) part.pid = appStoreProduct(order);
  return { parts: [part], account: withOrder(account, order) };
}

/**
 * Sells goods on WeChat, where the player first pays for credit. After the payment, the player gets what the server has
 * offered before it, even if the goods are no longer for sale.
 */
function sellForCredit(request: Request<NcIapBuy>): HandlerResult {
  const { account, body, tables, world } = request;
  const offer = body.afterPay ? account.offers.find((each) => isForSameGoods(each, body)) : undefined;
  const order = offer ?? createOrder(request);
  const part =
    account.credit.fen < order.amount
      ? make(NsIapNeedPaySchema, { needBuy: order.amount, offerId: CREDIT_OFFER_ID })
      : orderPart(order, body);
  return { parts: [part], account: payWithCredit(account, order, { tables, now: world.clock.now() }) };
}

/** Creates an order with the price from the server's tables. */
function createOrder({ account, body, tables, random, world }: Request<NcIapBuy>): Order {
  const { pointType, pid, rewards: chosen } = body;
  const { price, rewards } = goodsOf(pointType, {
    pid,
    chosen,
    account,
    tables,
    random,
    season: runningSeason(world)?.activityParam,
  });
  const order: Order = {
    orderId: newOrderId(account.uid),
    pointType,
    pid,
    amount: Math.round(price * 100),
    rewards,
    state: 'open',
    time: world.clock.now(),
    ...(body.payType === EnPayType.PAY_TYPE_NONE && { isForPlayMoney: true }),
  };
  // Tests the delivery before the player pays. Throws if it is impossible.
  addGoods(order, new SaveChange(account.save.parts), tables);
  if (usableRewards(rewards, world) !== rewards)
    throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, `the event of "${pid}" is over`);
  return order;
}

/**
 * Returns the order for the response, with the fields that the payment service needs. `PrePayId`, `extra` and `payUrl`
 * contain the order id, for payments with play money.
 */
function orderPart({ orderId, pid, pointType, amount }: Order, { payType }: NcIapBuy) {
  const serviceFields: Readonly<Partial<Record<number, Partial<NsIapBuy>>>> = {
    [EnPayType.PAY_TYPE_QQ_MINI_IAP]: { PrePayId: orderId, payUrl: `play-money:${orderId}` },
    [EnPayType.PAY_TYPE_TY]: { PrePayId: orderId },
    [EnPayType.PAY_TYPE_HUAWEI_MINI]: { extra: orderId },
    [EnPayType.PAY_TYPE_VIVO_MINI]: { pname: pid, pdesc: pid },
    [EnPayType.PAY_TYPE_MQASDK]: { pname: pid },
  };
  return make(NsIapBuySchema, { orderId, pid, pointType, amount, ...serviceFields[payType] });
}

function withOrder(account: Account, order: Order): Account {
  return { ...account, orders: [...withoutOldestOpen(account.orders, order.time), order] };
}

/**
 * Removes an old unpaid order if there are too many. At least one order of each price stays. Without it, the server
 * would refuse a late App Store receipt for this price.
 */
function withoutOldestOpen(orders: readonly Order[], now: number): readonly Order[] {
  const open = orders.filter(({ state }) => state === 'open');
  if (open.length < MAX_OPEN_ORDERS) return orders;
  const removedOrder = open.find(
    (order) =>
      order.time + MIN_OPEN_SECONDS <= now && orders.some((other) => other !== order && other.amount === order.amount),
  );
  if (!removedOrder) throw new Refusal(EnErrorCode.CODE_NET_BUSY, `${open.length} orders wait for their payment`);
  return orders.filter((order) => order !== removedOrder);
}

/** Delivers one paid order. Returns all delivered orders that are not finished yet. */
function searchOrders({ account: known, body, tables, world }: Request<NcIapSearchBillOrder>): HandlerResult {
  const context = { tables, now: world.clock.now() };
  const named = known.orders.find(({ orderId }) => orderId === body.orderId);
  const account = withUsableGoods(body.afterPay ? withPlayMoney(known, named, world, context) : known, world);
  const paid = account.orders.filter((order) => order.state === 'paid');
  // Delivers one order at a time. The next request delivers the next one.
  const delivered = paid.reduce(
    (given, order) => (given === account ? deliver(account, order, context) : given),
    account,
  );
  const orders = paid
    .filter((order) => isGranted(delivered, claimOf(order)))
    .map(({ state, isForPlayMoney, ...order }) => order)
    // The newest first, because the game must work with any sequence.
    .reverse();
  const parts: Message[] = [make(NsIapSearchBillOrderSchema, { orders })];
  if (delivered === known) return { parts };
  if (delivered.save !== account.save) parts.push(servedSave(delivered));
  return { parts, account: delivered };
}

/** Pays an order with play money, if the server accepts it. Called when the player has agreed to pay. */
function withPlayMoney(account: Account, order: Order | undefined, world: World, context: PaymentContext): Account {
  return world.playMoney && order?.isForPlayMoney ? withPayment(account, order.orderId, context) : account;
}

/** In paid orders that are not delivered yet, replaces event goods with energy if the player cannot use them now. */
function withUsableGoods(account: Account, world: World): Account {
  const orders = account.orders.map((order) => {
    const rewards = usableRewards(order.rewards, world);
    const isWaiting = order.state === 'paid' && !isGranted(account, claimOf(order));
    return isWaiting && rewards !== order.rewards ? { ...order, rewards } : order;
  });
  return orders.some((order, i) => order !== account.orders[i]) ? { ...account, orders } : account;
}

/**
 * Adds the goods to the save, except some types (see `addGoods`). If the goods cannot be delivered any more, the price
 * is refunded.
 */
function deliver(account: Account, order: Order, context: PaymentContext): Account {
  if (isGranted(account, claimOf(order))) return account;
  const change = new SaveChange(account.save.parts);
  try {
    addGoods(order, change, context.tables);
  } catch (error) {
    if (error instanceof Refusal) return withRefund(account, order, context);
    throw error;
  }
  return withGrant(account, change.changedParts(), claimOf(order));
}

function addGoods({ pointType, rewards }: Order, change: SaveChange, tables: GameTables): void {
  if (POINTS_GRANTED_BY_GAME.includes(pointType)) return;
  const given = rewards.filter(({ type }: RewardItem) => !ADDED_BY_GAME.includes(type));
  takeRewards(change, given, tables);
}

/** Marks a delivered order as finished, and starts or extends its special cards. */
function finishBuy({ account, body, world, rankings }: Request<NcIapFinishBuy>): HandlerResult {
  const order = account.orders.find((each) => each.orderId === body.orderId);
  if (!order) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `no order ${body.orderId}`);
  if (!takenIdsOf(account, 'storeOrder').includes(order.orderId)) {
    throw new Refusal(
      EnErrorCode.CODE_IAP_ORDER_STATE_NOT_MATCH,
      `the uploaded save does not contain order ${order.orderId} yet`,
    );
  }
  const storeCards =
    order.state === 'paid' ? withCards(account.storeCards, order.rewards, world.clock.now()) : account.storeCards;
  const orders = account.orders.map((each) => (each === order ? { ...each, state: 'finished' as const } : each));
  const finished = { ...account, orders, storeCards };
  const cards = storeCards === account.storeCards ? [] : [make(NsStoreCardDataSchema, { list: storeCards })];
  return {
    parts: [make(NsIapFinishBuySchema, { linkOrder: '' }), ...cards],
    account: rankings.raffles.withPackTickets(finished),
  };
}
