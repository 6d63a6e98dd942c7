import type { Message } from '@bufbuild/protobuf';
import { POINTS_GRANTED_BY_GAME } from '#platform/pay/pointsGrantedByGame';
import { weChatTopUp } from '#platform/pay/storePrices';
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
  type NcPlayPay,
  NcPlayPaySchema,
  NsIapBuySchema,
  NsIapFinishBuySchema,
  NsIapNeedPaySchema,
  NsIapSearchBillOrderSchema,
  NsStoreCardDataSchema,
  type RewardItem,
} from '#schema/pb';
import type { Account, Order } from '../accounts/Account';
import { hasArrived } from '../accounts/hasArrived';
import { runningSeason } from '../cards/season';
import { takeRewards } from '../cards/takeRewards';
import type { GameTables } from '../GameTables';
import { payFromCredit } from '../orders/credit';
import { ofUseNow } from '../orders/eventGoods';
import { newOrderId } from '../orders/orderId';
import { appStoreProduct, type Till, withPayment, withReturned } from '../orders/payment';
import { cardsOf, withCards } from '../orders/rights';
import { goodsOf } from '../orders/sellers';
import { Refusal } from '../Refusal';
import { isPaid, withGrant, withSettled } from '../save/applyUpload';
import { Part, SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import type { World } from '../World';
import { type Answer, handle, type Request } from './Request';

export const purchases = [
  handle(NcIapBuySchema, buy),
  handle(NcPlayPaySchema, playPay),
  handle(NcIapSearchBillOrderSchema, searchOrders),
  handle(NcIapFinishBuySchema, finishBuy),
];

/** The game itself takes them when it delivers: they lie in parts of the save that only it understands. */
const TAKEN_BY_THE_GAME: readonly Kind[] = [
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

const isTakenByTheGame = ({ pointType, rewards }: Order): boolean =>
  POINTS_GRANTED_BY_GAME.includes(pointType) || rewards.some(({ type }) => TAKEN_BY_THE_GAME.includes(type));

const MAX_OPEN_ORDERS = 100;
/** A payment may arrive days after its order, so an order is forgotten only to make room, and never before this age. */
const MIN_OPEN_SECONDS = 86_400;
/** What the credit is sold as. */
const OFFER = 'play-money';

const claimOf = (order: Order): string => `order:${order.orderId}`;

function buy(request: Request<NcIapBuy>): Answer {
  const { account, body, tables, world } = request;
  const paid = body.takesCredit && paidUnheard(account, body);
  if (paid) return { parts: [Object.assign(orderPart(paid), { isPaid: true })] };
  if (body.payType === EnPayType.PAY_TYPE_WX_MIDAS) return buyOnCredit(request);
  const order = openOrder(request);
  const part = orderPart(order);
  if (body.payType === EnPayType.PAY_TYPE_IOS_NATIVE) part.pid = appStoreProduct(order);
  const opened = withOrder(account, order);
  const { credit } = account;
  if (!body.takesCredit || credit.fen < order.amount) return { parts: [part], account: opened };
  const spent = { ...opened, credit: { ...credit, fen: credit.fen - order.amount } };
  part.isPaid = true;
  return { parts: [part], account: withPayment(spent, order.orderId, { tables, now: world.clock.now() }) };
}

/** Paid, and its goods have not come: whoever taps again has not heard of it, and wants them once. */
const paidUnheard = (account: Account, { pointType, pid, rewards: chosen }: NcIapBuy): Order | undefined =>
  account.orders.find(
    (order) =>
      order.state === 'paid' &&
      order.pointType === pointType &&
      order.pid === pid &&
      chosen.every(({ type, itemId }) => order.rewards.some((each) => each.type === type && each.itemId === itemId)) &&
      !hasArrived(account, claimOf(order)),
  );

/** A player who has topped up goes on with the order that he did it for. */
function buyOnCredit(request: Request<NcIapBuy>): Answer {
  const { account, body, tables, world } = request;
  const started = account.orders.findLast(({ pid, pointType }) => pid === body.pid && pointType === body.pointType);
  const order = (body.afterPay && started) || openOrder(request);
  const { orderId, amount } = order;
  const known = order === started ? account : withOrder(account, order);
  // The player may have looked at other goods since.
  const opened = order.state === 'open' ? { ...known, credit: { ...known.credit, orderId } } : known;
  const settled = payFromCredit(opened, { tables, now: world.clock.now() });
  const { state } = settled.orders.find((each) => each.orderId === orderId) ?? order;
  // What he has meanwhile cannot be bought again.
  if (state === 'returned') return { parts: [], account: settled };
  const needBuy = weChatTopUp(amount - account.credit.fen);
  return {
    parts: [state === 'open' ? make(NsIapNeedPaySchema, { needBuy, offerId: OFFER }) : orderPart(order)],
    account: settled,
  };
}

/** An order at the server's own price. */
function openOrder({ account, body, tables, random, world }: Request<NcIapBuy>): Order {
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
  };
  // Nobody shall pay for what cannot be handed over.
  handOver(order, new SaveChange(account.save.parts), tables);
  if (ofUseNow(rewards, world) !== rewards)
    throw new Refusal(EnErrorCode.CODE_IAP_INVALID_INFO, `the event of "${pid}" is over`);
  return order;
}

/** Payment services name an order in their own ways; play money knows all of them by its id. */
function orderPart({ orderId, pid, pointType, amount }: Order) {
  const names = { PrePayId: orderId, extra: orderId, payUrl: `play-money:${orderId}` };
  return make(NsIapBuySchema, { orderId, pid, pointType, amount, pname: pid, pdesc: pid, ...names });
}

function withOrder(account: Account, order: Order): Account {
  return { ...account, orders: [...withRoom(account.orders, order.time ?? 0), order] };
}

/**
 * The orders without the oldest open one if there are too many. One order of each price stays, because it proves that a
 * late App Store receipt belongs to this player.
 */
function withRoom(orders: readonly Order[], now: number): readonly Order[] {
  const open = orders.filter(({ state }) => state === 'open');
  if (open.length < MAX_OPEN_ORDERS) return orders;
  const forgotten = open.find(
    (order) =>
      (order.time ?? 0) + MIN_OPEN_SECONDS <= now &&
      orders.some((other) => other !== order && other.amount === order.amount),
  );
  if (!forgotten) throw new Refusal(EnErrorCode.CODE_NET_BUSY, `${open.length} orders wait for their payment`);
  return orders.filter((order) => order !== forgotten);
}

function playPay({ account, body, world, tables }: Request<NcPlayPay>): Answer {
  if (!world.playMoney) throw new Refusal(EnErrorCode.CODE_IAP_INVALID_PLAT, 'this server takes no play money');
  return { parts: [], account: withPayment(account, body.orderId, { tables, now: world.clock.now() }) };
}

/** Lists what was paid and not finished, the oldest first; the goods of what was not delivered yet enter the save. */
function searchOrders({ account: known, tables, world }: Request<NcIapSearchBillOrder>): Answer {
  const till = { tables, now: world.clock.now() };
  const account = withGoodsOfUse(payFromCredit(known, till), world);
  const paid = account.orders.filter((order) => order.state === 'paid');
  // One at a time: games count on a save that has gone on by one change.
  const delivered = paid.reduce((given, order) => (given === account ? deliver(account, order, till) : given), account);
  const orders = paid
    .filter((order) => isPaid(delivered, claimOf(order)))
    .map(({ state, amount, ...order }) => ({ ...order, amount: amount / 100 }));
  const parts: Message[] = [make(NsIapSearchBillOrderSchema, { orders })];
  if (delivered === known) return { parts };
  if (delivered.save !== account.save) parts.push(servedSave(delivered, [Part.Resources, Part.Property, Part.Cards]));
  return { parts, account: delivered };
}

/** An event may have ended since somebody paid for its goods. */
function withGoodsOfUse(account: Account, world: World): Account {
  const orders = account.orders.map((order) => {
    const rewards = ofUseNow(order.rewards, world);
    const isWaiting = order.state === 'paid' && !isPaid(account, claimOf(order));
    return isWaiting && rewards !== order.rewards ? { ...order, rewards } : order;
  });
  return orders.some((order, i) => order !== account.orders[i]) ? { ...account, orders } : account;
}

/** Money for what cannot be handed over any more goes back. */
function deliver(account: Account, order: Order, till: Till): Account {
  if (isPaid(account, claimOf(order))) return account;
  const change = new SaveChange(account.save.parts);
  try {
    handOver(order, change, till.tables);
  } catch (error) {
    if (error instanceof Refusal) return withReturned(account, order, till);
    throw error;
  }
  return withGrant(account, change.changed(), claimOf(order));
}

function handOver({ pointType, rewards }: Order, change: SaveChange, tables: GameTables): void {
  if (POINTS_GRANTED_BY_GAME.includes(pointType)) return;
  const given = rewards.filter(({ type }: RewardItem) => !TAKEN_BY_THE_GAME.includes(type));
  takeRewards(change, given, tables);
}

/**
 * Closes an order; closing it twice is fine. The cards of the store begin with it. What the game has taken itself lies in
 * this save alone: from now on nobody hands it over again.
 */
function finishBuy({ account, body, world, rankings }: Request<NcIapFinishBuy>): Answer {
  const order = account.orders.find((each) => each.orderId === body.orderId);
  if (!order) throw new Refusal(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND, `no order ${body.orderId}`);
  if (!hasArrived(account, claimOf(order))) {
    throw new Refusal(
      EnErrorCode.CODE_IAP_ORDER_STATE_NOT_MATCH,
      `the goods of order ${order.orderId} have not arrived`,
    );
  }
  const storeCards =
    order.state === 'paid' ? withCards(account.storeCards, order.rewards, world.clock.now()) : account.storeCards;
  const orders = account.orders.map((each) => (each === order ? { ...each, state: 'finished' as const } : each));
  const isOnlyHere = order.state === 'paid' && isTakenByTheGame(order);
  const finished = { ...(isOnlyHere ? withSettled(account) : account), orders, storeCards };
  const cards = make(NsStoreCardDataSchema, { list: cardsOf(finished) });
  return {
    parts: [make(NsIapFinishBuySchema, { linkOrder: '' }), cards],
    account: rankings.raffles.withBought(finished),
  };
}
