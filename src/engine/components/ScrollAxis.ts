/** How fast a list slows down after a swipe. With 3.3, 4 % of the speed are left after one second. */
const FRICTION = 3.3;
/** How strongly a list returns when it was dragged over its end. */
const SPRING = 14;
const MIN_SPEED = 12;
/** The speed at the end of a drag is the average over this time, in seconds. */
const SAMPLE_SECONDS = 0.1;

/**
 * Calculates the movement of a scroll view along one axis. An offset outside the range from 0 to the maximum moves back
 * to the nearest limit.
 */
export class ScrollAxis {
  velocity = 0;
  private samples: { time: number; offset: number }[] = [];

  /** Returns the offset of a dragged list. Beyond the end of the list, the content moves less than the finger. */
  static dampedOffset(pulled: number, maxOffset: number, viewLength: number): number {
    const over = pulled < 0 ? pulled : Math.max(0, pulled - maxOffset);
    if (over === 0 || viewLength <= 0) return pulled;
    const soft = (1 - 1 / ((Math.abs(over) * 0.55) / viewLength + 1)) * viewLength;
    return pulled < 0 ? -soft : maxOffset + soft;
  }

  stopMoving(): void {
    this.velocity = 0;
    this.samples = [];
  }

  recordDrag(offset: number, time: number): void {
    this.samples.push({ time, offset });
    while ((this.samples[0]?.time ?? time) < time - SAMPLE_SECONDS) this.samples.shift();
  }

  /** Sets `velocity` to the average speed of the content in the last 0.1 s of the drag. */
  release(time: number): void {
    const recent = this.samples.filter((sample) => sample.time >= time - SAMPLE_SECONDS);
    const first = recent[0];
    const last = recent.at(-1);
    const spent = first && last ? last.time - first.time : 0;
    this.velocity = first && last && spent > 0 ? (last.offset - first.offset) / spent : 0;
    this.samples = [];
  }

  /** Returns the offset after `dt` seconds. `velocity` is 0 as soon as the content has stopped. */
  step(offset: number, maxOffset: number, dt: number): number {
    const edge = offset < 0 ? 0 : offset > maxOffset ? maxOffset : undefined;
    if (edge === undefined) {
      const slowed = this.velocity * Math.exp(-FRICTION * dt);
      const moved = offset + (this.velocity - slowed) / FRICTION;
      this.velocity = Math.abs(slowed) < MIN_SPEED ? 0 : slowed;
      return moved;
    }
    // The formula of a critically damped spring. It gives the same movement at each frame rate.
    const over = offset - edge;
    const pull = this.velocity + SPRING * over;
    const fade = Math.exp(-SPRING * dt);
    const next = (over + pull * dt) * fade;
    this.velocity = (this.velocity - SPRING * pull * dt) * fade;
    if (Math.abs(next) > 0.5 || Math.abs(this.velocity) > MIN_SPEED) return edge + next;
    this.velocity = 0;
    return edge;
  }

  isMoving(offset: number, maxOffset: number): boolean {
    return this.velocity !== 0 || offset < 0 || offset > maxOffset;
  }
}
