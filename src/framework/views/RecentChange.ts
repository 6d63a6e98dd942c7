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
  /** Number of the frame in which `record` was last called. */
  private changeFrame = 0;
  private stopFollowing = (): void => {};

  record(): void {
    this.changeTime = engine.time;
    this.changeFrame = engine.frame;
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

  /** Until the screen shows the change, its time begins again in each frame, because the player cannot see it yet. */
  private readonly followScreen = (): void => {
    if (engine.host.renderer?.isLate) this.changeTime = engine.time;
    // A change after the end of a frame is drawn in the next one. The frame after that knows if the screen shows it.
    else if (engine.frame > this.changeFrame + 1) this.stopFollowing();
  };
}
