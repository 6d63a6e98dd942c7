import { engine } from '#engine/Engine';
import { distance, type Point } from '#engine/math';

/** Design units and seconds: buttons forgive a finger as much. */
const WAY = 30;
const SECONDS = 0.3;

/** Tells a tap that has slipped from a drag. */
export class SlippedTap {
  private began = Number.NEGATIVE_INFINITY;

  begin(): void {
    this.began = engine.time;
  }

  isSlippedTap(start: Point, end: Point): boolean {
    return engine.time - this.began <= SECONDS && distance(start, end) <= WAY;
  }
}
