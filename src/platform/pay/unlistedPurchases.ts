import { PlayerManager } from '#data/PlayerManager';
import { TickManager } from '#framework/time/TickManager';
import type { PayOrder } from '#schema/pb';
import type { PayOrderInfo } from './PayOrderInfo';

/** Seconds after which a paid purchase is forgotten, because the server may never list its order. */
const MAX_SECONDS = 600;

/** Ids of the orders that the server has listed since the start of the game, and of the WeChat payments for them. */
const listedIds = new Set<string>();

const keyOf = (pointType: number, pid: string | number): string => `${pointType}:${pid}`;

const notes = () => PlayerManager.instance?.userResData.notes;

/** Returns the time of each payment as Unix time in seconds. `keyOf` returns the keys. */
const payments = () => notes()?.paidPurchases ?? {};

/**
 * Purchases that the player has paid, but whose orders the server has not listed yet. They are in the save, so that the
 * player does not pay again after a restart or on another device.
 */
export const unlistedPurchases = {
  /**
   * Call this when the store has confirmed the payment. Does nothing if the server has listed the order before that.
   */
  add({ point_type, pId }: PayOrderInfo, orderId = ''): void {
    if (listedIds.has(orderId)) return;
    payments()[keyOf(point_type, pId)] = TickManager.timestamp;
    PlayerManager.synchronizeUserData();
  },

  /** Call this when the server has refused the payment. */
  remove({ point_type, pId }: Pick<PayOrderInfo, 'point_type' | 'pId'>): void {
    delete payments()[keyOf(point_type, pId)];
  },

  has(pointType: number, pid: string | number): boolean {
    const { [keyOf(pointType, pid)]: paidAt } = payments();
    return paidAt !== undefined && TickManager.timestamp - paidAt < MAX_SECONDS;
  },

  /** True if the server has listed this order, or an order for this WeChat payment, since the start of the game. */
  wasListed: (id: string): boolean => listedIds.has(id),

  /** Call this when the server lists an order for the first time. */
  markListed({ orderId, pointType, pid }: PayOrder): void {
    listedIds.add(orderId);
    const noted = notes();
    if (!noted) return;
    const key = keyOf(pointType, pid);
    delete noted.paidPurchases[key];
    // Otherwise, the game could buy the goods again after a restart, with the money for other goods.
    const topUp = noted.topUps.find(({ point_type, pId }) => keyOf(point_type, pId) === key);
    noted.topUps = noted.topUps.filter((each) => each !== topUp);
    if (topUp) listedIds.add(topUp.id);
  },
};
