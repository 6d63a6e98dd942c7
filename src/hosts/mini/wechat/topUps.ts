import { PrefUtils } from '#framework/host/PrefUtils';
import { GameUtils } from '#framework/utils/GameUtils';
import type { PayOrderInfo } from '#platform/pay/PayOrderInfo';

/** A payment to WeChat, and the purchase for which it was started. */
export interface TopUp extends PayOrderInfo {
  readonly id: string;
  /** True if WeChat has confirmed the payment. */
  readonly isPaid?: boolean;
}

const KEY = 'wechat_top_ups';

/**
 * Top-ups whose goods the game server has not sold yet. They are stored on the device, because the game can be closed
 * during a payment.
 */
export const topUps = {
  get list(): readonly TopUp[] {
    return PrefUtils.getObject<{ list: readonly TopUp[] }>(KEY).list ?? [];
  },

  /** Also forgets older top-ups without a confirmed payment. Otherwise, the money of this one could pay their goods. */
  add(purchase: PayOrderInfo): TopUp {
    const topUp = { ...purchase, id: GameUtils.UUID() };
    store([...topUps.list.filter(({ isPaid }) => isPaid), topUp]);
    return topUp;
  },

  /** Also adds the top-up again if `add` has forgotten it, because WeChat can confirm a payment late. */
  markPaid(topUp: TopUp): void {
    store([...topUps.list.filter(({ id }) => id !== topUp.id), { ...topUp, isPaid: true }]);
  },

  remove(id: string): void {
    store(topUps.list.filter((each) => each.id !== id));
  },

  has: (id: string): boolean => topUps.list.some((each) => each.id === id),

  /** True if money that has arrived can belong to this top-up. Confirmed payments come first. */
  canBePaid(id: string): boolean {
    const confirmed = topUps.list.filter(({ isPaid }) => isPaid);
    return !confirmed.length || confirmed.some((each) => each.id === id);
  },
};

const store = (list: readonly TopUp[]): void => PrefUtils.setObject(KEY, { list });
