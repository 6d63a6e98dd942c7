import { PlayerManager } from '#data/PlayerManager';
import type { TopUp } from '#data/parts/SaveNotes';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import type { PayOrderInfo } from '#platform/pay/PayOrderInfo';

const notes = () => PlayerManager.instance?.userResData.notes;

const isConfirmed = ({ paidAt }: TopUp): boolean => paidAt !== undefined;

/** Returns the last top-up that WeChat has confirmed, or else the last one. */
const latestOf = (list: readonly TopUp[]): TopUp | undefined => list.findLast(isConfirmed) ?? list.at(-1);

/**
 * Top-ups whose goods the game server has not sold yet. They are in the save, because the game can be closed during a
 * payment, and opened on another device.
 */
export const topUps = {
  get list(): readonly TopUp[] {
    return notes()?.topUps ?? [];
  },

  /** The top-up to which new credit belongs. This is a guess, because the server only knows the amount of the credit. */
  get next(): TopUp | undefined {
    return latestOf(topUps.list);
  },

  /** Returns the top-ups for the same goods. */
  forGoods: (pointType: number, pid: string | number): readonly TopUp[] =>
    topUps.list.filter(({ point_type, pId }) => point_type === pointType && String(pId) === String(pid)),

  add({ point_type, pId, rewards }: PayOrderInfo): TopUp {
    const topUp = { id: GameUtils.UUID(), point_type, pId, rewards };
    store([...topUps.list, topUp]);
    return topUp;
  },

  /** Call this when WeChat has confirmed the payment. Does nothing if the goods were sold before that. */
  confirm(id: string): void {
    store(topUps.list.map((each) => (each.id === id ? { ...each, paidAt: TickManager.timestamp } : each)));
  },

  remove(id: string): void {
    store(topUps.list.filter((each) => each.id !== id));
  },

  /** Removes one top-up for these goods, if there is one. Call this if they were sold without a claim. */
  removeFor(pointType: number, pid: string | number): void {
    const topUp = latestOf(topUps.forGoods(pointType, pid));
    if (topUp) topUps.remove(topUp.id);
  },

  removeUnconfirmed(): void {
    store(topUps.list.filter(isConfirmed));
  },
};

function store(list: readonly TopUp[]): void {
  const noted = notes();
  if (noted) noted.topUps = list;
  // Writes the save at once, because the game can be closed while WeChat shows the payment.
  PlayerManager.synchronizeUserData();
  PlayerManager.sync();
}
