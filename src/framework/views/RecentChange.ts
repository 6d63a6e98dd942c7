import { engine } from '#engine/Engine';
import { Entry } from '../Entry';

/** Seconds in which the second half of a double tap comes. */
export const DOUBLE_TAP_SECONDS = 0.5;
/** Seconds after which also somebody who taps on without a pause has seen it. */
const NOTICED = 3;

/** Tells whether something has changed so lately that a tap on it is still meant for what was there before. */
export class RecentChange {
  private since = Number.NEGATIVE_INFINITY;

  record(): void {
    this.since = engine.time;
  }

  /** Also when time has begun anew since. */
  get isSettled(): boolean {
    return this.age >= DOUBLE_TAP_SECONDS;
  }

  /** Whoever has tapped on since before the change still means what was there, but no button stays deaf to him for ever. */
  get isSeen(): boolean {
    if (!this.isSettled) return false;
    return this.age >= NOTICED || !Entry.getManager('ViewManager')?.touchGuard.isTappingSince(this.since);
  }

  private get age(): number {
    return Math.abs(engine.time - this.since);
  }
}
