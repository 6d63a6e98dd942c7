import { engine } from '#engine/Engine';

/** Seconds in which the second half of a double tap comes. */
export const IMPATIENCE = 0.5;

/** Tells whether something has changed so lately that a tap on it is still meant for what was there before. */
export class Settling {
  private since = Number.NEGATIVE_INFINITY;

  change(): void {
    this.since = engine.time;
  }

  /** Also when time has begun anew since. */
  get isSettled(): boolean {
    return Math.abs(engine.time - this.since) >= IMPATIENCE;
  }
}
