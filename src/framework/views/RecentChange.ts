import { engine } from '#engine/Engine';
import { Entry } from '../Entry';

/** Longest time between the two taps of a double tap. */
export const DOUBLE_TAP_SECONDS = 0.5;
/** After this time, a change counts as seen, even if the player is tapping without a pause. */
const SEEN_SECONDS = 3;

/**
 * Remembers when something has changed. Directly after a change, a tap was probably meant for what was there before.
 */
export class RecentChange {
  private changeTime = Number.NEGATIVE_INFINITY;
  private stopFollowing = (): void => {};

  record(): void {
    this.changeTime = engine.time;
    this.stopFollowing = engine.onStep(this.followScreen);
  }

  /** True if the last change was at least `DOUBLE_TAP_SECONDS` ago. */
  get isSettled(): boolean {
    return this.age >= DOUBLE_TAP_SECONDS;
  }

  /**
   * True if the player has probably seen the last change. This takes half a second, or three seconds if the player has
   * been tapping in one place since before the change.
   */
  get isSeen(): boolean {
    if (!this.isSettled) return false;
    return this.age >= SEEN_SECONDS || !Entry.getManager('ViewManager')?.touchGuard.isTappingSince(this.changeTime);
  }

  private get age(): number {
    return Math.abs(engine.time - this.changeTime);
  }

  /** While the screen still shows an older frame, the player cannot see the change, so its time begins again. */
  private readonly followScreen = (): void => {
    if (this.isSettled) this.stopFollowing();
    else if (engine.host.renderer?.isLate) this.changeTime = engine.time;
  };
}
