import { PlayerManager } from '#data/PlayerManager';
import type { TopUp } from '#data/parts/SaveNotes';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { openPayments } from '#platform/pay/openPayments';
import type { PayOrderInfo } from '#platform/pay/PayOrderInfo';

/**
 * Seconds after a payment in which its money should arrive. Until then, the game requests no other goods, and the player
 * can buy nothing else.
 */
const MAX_DELIVERY_SECONDS = 600;

/** How long the game waits for the money of a payment that WeChat has not confirmed, before it requests other goods. */
const MAX_UNCONFIRMED_SECONDS = 60;

const notes = () => PlayerManager.instance?.userResData.notes;

const isConfirmed = ({ paidAt }: TopUp): boolean => paidAt !== undefined;

/** True if WeChat has confirmed the payment in the last minutes, so that its money may still be on its way. */
export const isRecent = ({ paidAt = 0 }: TopUp): boolean => TickManager.timestamp - paidAt < MAX_DELIVERY_SECONDS;

/**
 * True if the money of this payment may still arrive. Until then, the game must not request the goods of other payments,
 * because the server would take the money for them.
 */
export const mustWait = (topUp: TopUp): boolean =>
  isRecent(topUp) || TickManager.timestamp - topUp.time < MAX_UNCONFIRMED_SECONDS;

/** Returns the last top-up that WeChat has confirmed, or else the last one. New credit probably belongs to it. */
const latestOf = (list: readonly TopUp[]): TopUp | undefined => list.findLast(isConfirmed) ?? list.at(-1);

/**
 * Top-ups whose goods the game server has not sold yet. They are in the save, because the game can be closed during a
 * payment, and opened on another device.
 */
export const topUps = {
  get list(): readonly TopUp[] {
    return notes()?.topUps ?? [];
  },

  /**
   * The top-up whose goods the game requests next. `refused` are those whose goods the server has just refused.
   *
   * The server only knows how much the player has paid. So if WeChat has confirmed none, the dearest goods come first:
   * their money must not pay for cheaper ones.
   */
  next(refused: readonly TopUp[] = []): TopUp | undefined {
    const left = topUps.list.filter(({ id }) => !refused.some((topUp) => topUp.id === id));
    const highest = Math.max(...left.map(({ coins }) => coins));
    return left.findLast(isConfirmed) ?? left.findLast(({ coins }) => coins === highest);
  },

  /** Returns the top-ups for the same goods. */
  forGoods: (pointType: number, pid: string | number): readonly TopUp[] =>
    topUps.list.filter(({ point_type, pId }) => point_type === pointType && String(pId) === String(pid)),

  add({ point_type, pId, rewards }: PayOrderInfo, coins: number): TopUp {
    const topUp = { id: GameUtils.UUID(), point_type, pId, rewards, coins, time: TickManager.timestamp };
    store([...topUps.list, topUp]);
    return topUp;
  },

  /** Call this when WeChat has confirmed the payment. Does nothing if the goods were sold before that. */
  confirm(id: string): void {
    store(topUps.list.map((each) => (each.id === id ? { ...each, paidAt: TickManager.timestamp } : each)));
  },

  remove(id: string): void {
    store(topUps.list.filter((each) => each.id !== id));
    openPayments.remove(id);
  },

  /** Removes one top-up for these goods, if there is one. Call this if they were sold without a claim. */
  removeFor(pointType: number, pid: string | number): void {
    const topUp = latestOf(topUps.forGoods(pointType, pid));
    if (topUp) topUps.remove(topUp.id);
  },

  /**
   * Removes those of `unpaid` that WeChat has not confirmed within ten minutes, because the player has probably not paid.
   * Confirmed top-ups stay. Their goods are claimed again at each start, and before each purchase.
   */
  removeExpired(unpaid: readonly TopUp[]): void {
    const unpaidIds = unpaid.map(({ id }) => id);
    const isExpired = (topUp: TopUp) =>
      !isConfirmed(topUp) && TickManager.timestamp - topUp.time >= MAX_DELIVERY_SECONDS;
    for (const topUp of topUps.list) if (unpaidIds.includes(topUp.id) && isExpired(topUp)) topUps.remove(topUp.id);
  },
};

function store(list: readonly TopUp[]): void {
  const noted = notes();
  if (noted) noted.topUps = list;
  // Writes the save at once, because the game can be closed while WeChat shows the payment.
  PlayerManager.synchronizeUserData();
  PlayerManager.sync();
}
