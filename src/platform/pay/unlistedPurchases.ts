import { PlayerManager } from '#data/PlayerManager';
import { TickManager } from '#framework/time/TickManager';
import type { PayOrder } from '#schema/pb';
import type { PayOrderInfo } from './PayOrderInfo';

/** Seconds after which a paid purchase is forgotten, because the server may never list its order. */
const MAX_SECONDS = 600;

/** Ids of the orders that the server has listed since the start of the game. */
const listedIds = new Set<string>();

type Goods = Pick<PayOrderInfo, 'point_type' | 'pId'>;

const keyOf = (pointType: number, pid: string | number): string => `${pointType}:${pid}`;

/** Returns the time of each payment as Unix time in seconds. `keyOf` returns the keys. */
const payments = () => PlayerManager.instance?.userResData.notes.paidPurchases ?? {};

/**
 * Purchases that the player has paid, but whose orders the server has not listed yet. They are in the save, so that the
 * player does not pay again after a restart or on another device.
 */
export const unlistedPurchases = {
  /**
   * Call this when the store has confirmed the payment. Does nothing if the server has listed the order before that.
   */
  add({ point_type, pId }: Goods, orderId = ''): void {
    if (listedIds.has(orderId)) return;
    payments()[keyOf(point_type, pId)] = TickManager.timestamp;
    PlayerManager.synchronizeUserData();
  },

  /** Call this when the server has refused the payment. */
  remove({ point_type, pId }: Goods): void {
    delete payments()[keyOf(point_type, pId)];
  },

  has(pointType: number, pid: string | number): boolean {
    const { [keyOf(pointType, pid)]: paidAt } = payments();
    return paidAt !== undefined && TickManager.timestamp - paidAt < MAX_SECONDS;
  },

  /**
   * Call this when the server lists an order for the first time. Returns false if its goods were not added, for example
   * because the response to the purchase was lost.
   */
  markListed({ orderId, pointType, pid }: PayOrder): boolean {
    listedIds.add(orderId);
    const key = keyOf(pointType, pid);
    const isExpected = key in payments();
    delete payments()[key];
    return isExpected;
  },
};
