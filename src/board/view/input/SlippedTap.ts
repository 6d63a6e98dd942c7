import { engine } from '#engine/Engine';
import { distance, type Point } from '#engine/math';

/** Design units and seconds: buttons forgive a finger as much. */
const MAX_DISTANCE = 30;
const MAX_SECONDS = 0.3;

/** Tells a tap that has slipped from a drag. */
export class SlippedTap {
  private startTime = Number.NEGATIVE_INFINITY;

  begin(): void {
    this.startTime = engine.time;
  }

  isSlippedTap(start: Point, end: Point): boolean {
    return engine.time - this.startTime <= MAX_SECONDS && distance(start, end) <= MAX_DISTANCE;
  }
}
