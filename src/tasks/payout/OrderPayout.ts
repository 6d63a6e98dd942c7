import type { Point } from '#engine/math';
import { Logger } from '#framework/Logger';

/** What an order has paid into the save, and how to show it once its cell has taken the items in. */
export class OrderPayout {
  private readonly shows: ((from: Point) => void)[] = [];

  /** One share of a payment that fails must not keep the player from the rest. */
  static logErrors(what: string, run: () => void): void {
    try {
      run();
    } catch (error) {
      Logger.error(`An order was completed, but this failed: ${what}.`, error);
    }
  }

  showLater(show: (from: Point) => void): void {
    this.shows.push(show);
  }

  /** Lets everything fly from a point of the world to where it is counted; a second call shows nothing. */
  show(from: Point): void {
    for (const show of this.shows.splice(0)) OrderPayout.logErrors('showing a reward', () => show(from));
  }
}
