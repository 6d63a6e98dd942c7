import { PlayerManager } from '#data/PlayerManager';
import type { TopUp } from '#data/parts/SaveNotes';
import { GameUtils } from '#framework/utils/GameUtils';
import type { PayOrderInfo } from '#platform/pay/PayOrderInfo';

const notes = () => PlayerManager.instance?.userResData.notes;

/**
 * Top-ups whose goods the game server has not sold yet. They are in the save, because the game can be closed during a
 * payment, and opened on another device.
 */
export const topUps = {
  get list(): readonly TopUp[] {
    return notes()?.topUps ?? [];
  },

  /** Also forgets older top-ups without a confirmed payment. Otherwise, the money of this one could pay their goods. */
  add({ point_type, pId, rewards }: PayOrderInfo): TopUp {
    const topUp = { id: GameUtils.UUID(), point_type, pId, rewards };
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

function store(list: readonly TopUp[]): void {
  const noted = notes();
  if (noted) noted.topUps = list;
  // Writes the save at once, because the game can be closed while WeChat shows the payment.
  PlayerManager.synchronizeUserData();
  PlayerManager.sync();
}
