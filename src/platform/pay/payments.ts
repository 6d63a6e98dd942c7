import { PlayerManager } from '#data/PlayerManager';
import type { Payment, PaymentState, TopUpPayment } from '#data/parts/SaveNotes';
import { OrderType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import type { PayOrder } from '#schema/pb';
import type { PayOrderInfo } from './PayOrderInfo';

/*
 * The player's payments. They are in the save, because phones can end the game while the player pays. Only this file
 * changes them.
 *
 * | state     | reported by                                             | `buy` for the same goods     |
 * | --------- | ------------------------------------------------------- | ---------------------------- |
 * | started   | the agent, directly before the player can pay           | asks the player first        |
 * | doubted   | the agent: the store says that the player has not paid  | sells them                   |
 * | paid      | the agent: the store has confirmed the payment          | refuses: they are on the way |
 * | listed    | `PaidOrders`: the game server lists the order as paid   | refuses: they are on the way |
 * | delivered | `DeliveryController`                                    | sells them                   |
 *
 * A store can't change a payment after the game server has listed its order. Ten minutes after the last report, a payment
 * blocks no purchase any more.
 *
 * If the money comes an hour late, the game server lists the order from then on. The game requests the list at each start,
 * and when the player opens a board or the store. It delivers each listed order, whatever the state of its payment was, and
 * even if the payment is no longer in this list. In the meantime, the player could buy the same goods again.
 *
 * On WeChat on Android, the player pays for credit. Such a payment has a `topUp`, and no order until the game server has
 * sold the goods. `TopUpClaims` requests them at each start and before each purchase, also if the store has denied the
 * payment. So if the money comes an hour late, the goods arrive then.
 */

/** Seconds in which a payment can block a purchase of the same goods. */
const BLOCKING_SECONDS = 600;
/** Seconds after the last report until a payment is forgotten. */
const MAX_SECONDS = 2 * 86_400;

type Goods = Pick<PayOrderInfo, 'point_type' | 'pId'>;

/**
 * Ids of goods whose purchase is running. Not in the save: a question that the phone has ended would look like a payment.
 */
const runningPurchases = new Set<string>();

const isRecent = ({ time }: Payment): boolean => TickManager.timestamp - time < BLOCKING_SECONDS;
const isListed = ({ state }: Payment): boolean => state === 'listed' || state === 'delivered';

function hasFuture(payment: Payment): boolean {
  if (payment.state === 'delivered') return isRecent(payment);
  // WeChat has confirmed such a payment, so the game server will get the money.
  const isOwed = payment.topUp !== undefined && payment.state === 'paid';
  return isOwed || TickManager.timestamp - payment.time < MAX_SECONDS;
}

const stored = (): readonly Payment[] => PlayerManager.instance?.userResData.notes.payments.filter(hasFuture) ?? [];

function replaceAll(payments: readonly Payment[]): void {
  const notes = PlayerManager.instance?.userResData.notes;
  if (notes) notes.payments = payments;
}

/** Writes the save at once, because phones can end the game while the player pays. */
function store(payments: readonly Payment[]): void {
  const hasTopUps = [...stored(), ...payments].some(({ topUp }) => topUp);
  replaceAll(payments);
  PlayerManager.synchronizeUserData();
  // Only the save contains the goods of a top-up, so the player's other devices need it, too.
  if (hasTopUps) PlayerManager.sync();
}

function withState(id: string, state: PaymentState): readonly Payment[] {
  const change = (payment: Payment) => ({ ...payment, state, time: TickManager.timestamp });
  return stored().map((payment) => (payment.id === id && payment.state !== state ? change(payment) : payment));
}

/** Changes the state, unless the game server has listed the order. */
function report(id: string, state: 'doubted' | 'paid'): void {
  if (stored().some((payment) => payment.id === id && !isListed(payment))) store(withState(id, state));
}

/** Returns the payment to which a listed order belongs. */
function findPayment({ orderId, pointType, pid, time = Number.POSITIVE_INFINITY }: PayOrder): Payment | undefined {
  const withoutOrder = stored().filter(
    (payment) =>
      payment.pointType === pointType &&
      payment.pid === pid &&
      // An order from a chat is created after the player has opened this chat, and before the next one.
      (payment.topUp || (payment.isInChat && payment.time <= time)),
  );
  return (
    stored().find(({ id }) => id === orderId) ??
    withoutOrder.findLast(({ state }) => state === 'paid') ??
    withoutOrder.at(-1)
  );
}

const newPayment = ({ point_type: pointType, pId }: Goods, id = GameUtils.UUID()): Payment => ({
  id,
  pointType,
  pid: String(pId),
  state: 'started',
  time: TickManager.timestamp,
});

export const payments = {
  /** Call this directly before the player can pay an order. */
  start(goods: Goods, orderId: string): void {
    if (payments.listedOrders().includes(orderId)) return;
    store([...stored().filter(({ id }) => id !== orderId), newPayment(goods, orderId)]);
  },

  /** Call this directly before the player can pay in a chat. */
  startInChat: (goods: Goods): void => store([...stored(), { ...newPayment(goods), isInChat: true }]),

  /** Call this directly before the player can pay WeChat for credit. Returns the id of the payment. */
  startTopUp(goods: PayOrderInfo, coins: number): string {
    const payment = { ...newPayment(goods), topUp: { coins, rewards: goods.rewards } };
    store([...stored(), payment]);
    return payment.id;
  },

  /** Call this when the store says that the player has not paid, or when the game server refuses the receipt. */
  doubt: (id: string): void => report(id, 'doubted'),

  /** Call this when the store has confirmed the payment. */
  confirm: (id: string): void => report(id, 'paid'),

  /**
   * Call this when the store has confirmed a payment that the player can have continued instead of a later one. The later
   * ones for the same goods were not paid.
   */
  confirmContinued(id: string): void {
    const index = stored().findIndex((payment) => payment.id === id);
    const { pid } = stored()[index] ?? {};
    for (const later of stored().slice(index + 1))
      if (later.pid === pid && later.state === 'started') payments.doubt(later.id);
    payments.confirm(id);
  },

  /** Call this if the money can surely not come any more. */
  remove: (id: string): void => store(stored().filter((payment) => payment.id !== id)),

  /** Call this when the game server has sold the goods of a top-up. */
  setOrder(id: string, orderId: string): void {
    const isKnown = stored().some((payment) => payment.id === orderId);
    const withOrder = ({ topUp, ...payment }: Payment): Payment => ({
      ...payment,
      id: orderId,
      state: 'paid',
      time: TickManager.timestamp,
    });
    store(stored().flatMap((payment) => (payment.id !== id ? payment : isKnown ? [] : withOrder(payment))));
  },

  /** Call this when the game server lists an order as paid. */
  list(order: PayOrder): void {
    const { orderId, pointType, pid } = order;
    const isDelivered = PlayerManager.instance?.userResData.getHasOrderId(OrderType.Store, orderId);
    if (isDelivered || payments.listedOrders().includes(orderId)) return;
    const listed: Payment = { id: orderId, pointType, pid, state: 'listed', time: TickManager.timestamp };
    const payment = findPayment(order);
    if (!payment) {
      store([...stored(), listed]);
      return;
    }
    const index = stored().indexOf(payment);
    // `buy` need not ask about earlier payments for the same goods: it has done so before this one.
    const settle = (each: Payment): Payment =>
      each.pid === pid && each.state === 'started' ? { ...each, state: 'doubted' } : each;
    store([...stored().slice(0, index).map(settle), listed, ...stored().slice(index + 1)]);
  },

  /** Call this when the goods of an order are delivered. Write the save after it, when it contains the goods. */
  deliver: (orderId: string): void => replaceAll(withState(orderId, 'delivered')),

  /** Runs a purchase. Until it ends, `isBuying` is true for these goods. */
  async run<Result>(pid: string, purchase: () => Promise<Result>): Promise<Result> {
    runningPurchases.add(pid);
    try {
      return await purchase();
    } finally {
      runningPurchases.delete(pid);
    }
  },

  /** True while a purchase of these goods is running. */
  isBuying: (pid: string): boolean => runningPurchases.has(pid),

  /** True if the player has surely paid for these goods, and they have not arrived yet. */
  isOnItsWay: (pid: string): boolean =>
    stored().some(
      (payment) => payment.pid === pid && (payment.state === 'paid' || payment.state === 'listed') && isRecent(payment),
    ),

  /** True if the player may have paid for these goods. Without `pid`, for any goods. */
  mayBePaid: (pid?: string): boolean =>
    stored().some(
      (payment) =>
        (!pid || payment.pid === pid) && !isListed(payment) && payment.state !== 'doubted' && isRecent(payment),
    ),

  /** Ids of the orders for these goods that the game server has listed lately. Without `pid`, for all goods. */
  listedOrders: (pid?: string): readonly string[] =>
    stored().flatMap((payment) => ((!pid || payment.pid === pid) && isListed(payment) ? payment.id : [])),

  /** Payments to WeChat whose goods the game server has not sold yet, oldest first. */
  get topUps(): readonly TopUpPayment[] {
    return stored().filter((payment): payment is TopUpPayment => payment.topUp !== undefined);
  },
};
