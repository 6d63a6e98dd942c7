import type { Player } from '../Player';
import { freeCells, takeFreeEnergy, tapBaskets, waitForBasket } from './baskets';
import { openBox, openChest, openParcel, takeGift, useResource, useWand } from './gifts';
import { merge } from './merge';
import type { Habit } from './View';

const HABITS: readonly Habit[] = [
  merge,
  takeGift,
  useResource,
  openParcel,
  openChest,
  openBox,
  useWand,
  tapBaskets,
  freeCells,
  takeFreeEnergy,
  waitForBasket,
];

/** Does the player's next action. Returns false if there is nothing left to do. */
export function nextStep(player: Player): boolean {
  const { ready, spare, lacks } = player.orders.plan();
  if (ready) {
    player.handIn(ready);
    return true;
  }
  const { plan } = player;
  if (plan && player.stars >= plan.price) {
    player.build(plan);
    return true;
  }
  const free = player.board.emptyCells.length;
  player.stats.free.push(free);
  const view = { player, open: player.board.movableCells, free, spare, lacks };
  if (HABITS.some((habit) => habit(view))) return true;
  if (player.energy >= 1 && !player.board.emptyCells.length) player.stuck++;
  return false;
}
