import type { Player } from '../Player';
import { makeRoom, takeFreeEnergy, tapBaskets, waitForBasket } from './baskets';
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
  makeRoom,
  takeFreeEnergy,
  waitForBasket,
];

/** What the player does next; false when nothing is left to do. */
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
  const free = player.board.free.length;
  player.story.free.push(free);
  const view = { player, open: player.board.open, free, spare, lacks };
  if (HABITS.some((habit) => habit(view))) return true;
  if (player.energy >= 1 && !player.board.free.length) player.stuck++;
  return false;
}
