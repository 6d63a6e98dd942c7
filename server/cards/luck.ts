import type { DrawnCard } from './draw';

/** Luck in per cent with which a wish always comes true. */
export const SURE_LUCK = 100;
const BASE_LUCK_RISE = 4;

/** `weight` is the chance in per cent without luck. `roll` is a random number from 0 to below 1. */
export const doesWishComeTrue = (luck: number, weight: number, roll: number): boolean =>
  luck >= SURE_LUCK || roll * SURE_LUCK < weight + luck / 2;

/** Returns the luck after a wish that has not come true. `given` are the cards that the player has paid for it. */
export function raiseLuck(luck: number, given: readonly Pick<DrawnCard, 'row'>[]): number {
  return Math.min(
    SURE_LUCK,
    given.reduce((sum, { row }) => sum + row.level, luck + BASE_LUCK_RISE),
  );
}
