import { engine } from '#engine/Engine';
import { Entry } from '../Entry';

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

  /** Whoever has tapped on since before the change still means what was there, however long ago it was. */
  get isSeen(): boolean {
    return this.isSettled && !Entry.getManager('ViewManager')?.fingers.tapOnSince(this.since);
  }
}
