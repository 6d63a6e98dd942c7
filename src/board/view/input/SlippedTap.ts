import { engine } from '#engine/Engine';
import { distance, type Point } from '#engine/math';

/** Maximum distance between start and end of a drag that counts as a tap, in design units. */
const MAX_DISTANCE = 30;
const MAX_SECONDS = 0.3;

/** Finds out whether a touch was a tap during which the finger has moved a little. */
export class SlippedTap {
  private startTime = Number.NEGATIVE_INFINITY;

  begin(): void {
    this.startTime = engine.time;
  }

  isSlippedTap(start: Point, end: Point): boolean {
    return engine.time - this.startTime <= MAX_SECONDS && distance(start, end) <= MAX_DISTANCE;
  }
}
