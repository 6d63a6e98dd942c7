/*
 * Plays the wheel through its rules alone, without the page, and returns the totals so far.
 */
import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import type { GoddessDayController } from './GoddessDayController';

/**
 * Totals continue over several calls with the same controller, while a new controller starts from
 * 0.
 */
const countsOf = new WeakMap<GoddessDayController, { spins: number; largePrizes: number }>();

/** Spins the wheel while there are enough shells, and claims each large prize. */
export const play: EventPlay = () => {
  const wheel = Entry.getController('GoddessDayController');
  if (!wheel) throw new Error('There is no GoddessDayController.');
  const counts = countsOf.get(wheel) ?? { spins: 0, largePrizes: 0 };
  countsOf.set(wheel, counts);
  if (!wheel.knowsWheel) wheel.unlockWheel();
  // The price is read again for each spin because a spin can change the ring.
  while (wheel.shells >= wheel.priceOf(wheel.ring) && wheel.spin()) counts.spins++;
  while (wheel.exchange()) counts.largePrizes++;
  return { ...counts, shells: wheel.shells };
};
