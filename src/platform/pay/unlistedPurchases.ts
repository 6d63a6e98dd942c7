import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { storedAccount } from '#net/StoredAccount';
import type { PayOrder } from '#schema/pb';
import type { PayOrderInfo } from './PayOrderInfo';

const KEY = 'paid_purchases';
/** Seconds after which a paid purchase is forgotten, because the server may never list its order. */
const MAX_SECONDS = 600;

/** Keys (see `keyOf`) of the goods whose last purchase the server has listed. */
const listedGoods = new Set<string>();

/** The key contains the account, because another player of this device can buy the same goods. */
const keyOf = (pointType: number, pid: string | number): string => `${storedAccount.read()?.uid}:${pointType}:${pid}`;

/** Returns the time of each payment as Unix time in seconds. `keyOf` returns the keys. */
const readPayments = () => PrefUtils.getObject<Record<string, number>>(KEY);

/**
 * Purchases that the player has paid, but whose orders the server has not listed yet. They are stored on the device, so
 * that the player does not pay again after a restart.
 */
export const unlistedPurchases = {
  /** Call this before the payment of a purchase. */
  start({ point_type, pId }: PayOrderInfo): void {
    listedGoods.delete(keyOf(point_type, pId));
  },

  /**
   * Call this when the store has confirmed the payment. Does nothing if the server has listed the order before that.
   */
  add({ point_type, pId }: PayOrderInfo): void {
    const key = keyOf(point_type, pId);
    if (!listedGoods.has(key)) PrefUtils.setObject(KEY, { ...readPayments(), [key]: TickManager.timestamp });
  },

  /** Call this when the server has refused the payment. */
  remove({ point_type, pId }: PayOrderInfo): void {
    forget(keyOf(point_type, pId));
  },

  has(pointType: number, pid: string | number): boolean {
    const { [keyOf(pointType, pid)]: paidAt } = readPayments();
    return paidAt !== undefined && TickManager.timestamp - paidAt < MAX_SECONDS;
  },

  /** Call this when the server lists an order for the first time. */
  markListed({ pointType, pid }: PayOrder): void {
    const key = keyOf(pointType, pid);
    listedGoods.add(key);
    forget(key);
  },
};

function forget(key: string): void {
  const { [key]: paidAt, ...others } = readPayments();
  if (paidAt !== undefined) PrefUtils.setObject(KEY, others);
}
