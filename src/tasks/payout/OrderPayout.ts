import type { Point } from '#engine/math';
import { Logger } from '#framework/host/Logger';

/** The animations that show the rewards of a completed order. They start when `show` is called. */
export class OrderPayout {
  private readonly animations: ((from: Point) => void)[] = [];

  /** Runs one step. An error is logged, so that the following steps still run. */
  static logErrors(description: string, run: () => void): void {
    try {
      run();
    } catch (error) {
      Logger.error(`An order was completed, but this failed: ${description}.`, error);
    }
  }

  showLater(show: (from: Point) => void): void {
    this.animations.push(show);
  }

  /** Shows all rewards. `from` is in world coordinates. A second call shows nothing. */
  show(from: Point): void {
    for (const show of this.animations.splice(0)) OrderPayout.logErrors('showing a reward', () => show(from));
  }
}
