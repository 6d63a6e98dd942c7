import { PlayerManager } from '#data/PlayerManager';
import type { OpenPayment } from '#data/parts/SaveNotes';
import { TickManager } from '#framework/time/TickManager';
import type { PayOrder } from '#schema/pb';
import type { PayOrderInfo } from './PayOrderInfo';

/** Seconds after which a payment is forgotten, because the server may never list its order. */
const MAX_SECONDS = 600;

/** Ids of the orders that the server has listed since the start of the game. */
const listedIds = new Set<string>();

type Goods = Pick<PayOrderInfo, 'point_type' | 'pId'>;

const notes = () => PlayerManager.instance?.userResData.notes;

const storedPayments = (): readonly OpenPayment[] => notes()?.openPayments ?? [];

/** Returns the payments of the last minutes, oldest first. */
const recentPayments = (): readonly OpenPayment[] =>
  storedPayments().filter(({ time }) => TickManager.timestamp - time < MAX_SECONDS);

const paymentsFor = (pointType: number, pid: string | number, payments = recentPayments()): readonly OpenPayment[] =>
  payments.filter((payment) => payment.pointType === pointType && payment.pid === String(pid));

/** Writes the save at once, because phones can end the game while the player pays. */
function store(payments: readonly OpenPayment[]): void {
  const noted = notes();
  if (noted) noted.openPayments = payments;
  PlayerManager.synchronizeUserData();
}

function add({ point_type: pointType, pId }: Goods, orderId: string, isPaid: boolean): void {
  const payment = { orderId, pointType, pid: String(pId), time: TickManager.timestamp, isPaid };
  store([...recentPayments().filter((other) => !orderId || other.orderId !== orderId), payment]);
}

/**
 * Payments whose orders the server has not listed yet. They are in the save, so that the player does not pay again by
 * mistake after a restart or on another device.
 */
export const openPayments = {
  /** Call this directly before the player can pay. `orderId` is empty if the order does not exist yet. */
  start(goods: Goods, orderId = ''): void {
    add(goods, orderId, false);
  },

  /**
   * Call this when the store has confirmed the payment. Does nothing if the server has listed the order before that.
   */
  confirm(goods: Goods, orderId = ''): void {
    if (!listedIds.has(orderId)) add(goods, orderId, true);
  },

  /** Call this when the player has not paid, or when the server has refused the payment. */
  remove(orderId: string): void {
    store(recentPayments().filter((payment) => payment.orderId !== orderId));
  },

  /** True if there is any payment. Its money may still be on its way to the server. */
  get hasAny(): boolean {
    return recentPayments().length > 0;
  },

  /** True if the player has started to pay for these goods, and may have paid. */
  has: (pointType: number, pid: string | number): boolean => paymentsFor(pointType, pid).length > 0,

  /** True if the player has surely paid for these goods. */
  isPaid: (pointType: number, pid: string | number): boolean =>
    paymentsFor(pointType, pid).some((payment) => payment.isPaid),

  /**
   * Call this when the server lists an order for the first time. Returns false if its payment is unknown, for example
   * because the response to the purchase was lost.
   *
   * Also removes earlier payments for the same goods that the store has not confirmed: the player has already been asked
   * about them.
   */
  markListed({ orderId, pointType, pid, time: madeAt = Number.POSITIVE_INFINITY }: PayOrder): boolean {
    listedIds.add(orderId);
    // Also searches payments that are older than `MAX_SECONDS`, because the game may have been closed for a long time.
    const payments = paymentsFor(pointType, pid, storedPayments());
    // An order without a known id was made after the player has started its payment, and before the next one.
    const listed =
      payments.find((payment) => payment.orderId === orderId) ??
      payments.findLast((payment) => !payment.orderId && payment.time <= madeAt);
    if (!listed) return false;
    const earlier = payments.slice(0, payments.indexOf(listed)).filter(({ isPaid }) => !isPaid);
    store(recentPayments().filter((payment) => payment !== listed && !earlier.includes(payment)));
    return listed.orderId === orderId;
  },
};
