/** How fast a thrown list slows down: after a second it has a 27th of its speed left. */
const FRICTION = 3.3;
/** How hard the edge pulls back what was drawn over it. */
const SPRING = 14;
const MIN_SPEED = 12;
/** The finger's speed is that of its last tenth of a second. */
const SAMPLE_SECONDS = 0.1;

/** The motion of one axis of a scroll view: an offset that is free from 0 to `most` and is pulled back beyond. */
export class ScrollAxis {
  velocity = 0;
  private samples: { time: number; offset: number }[] = [];

  /** Where a finger at `pulled` holds the content: beyond the edge it follows less and less. */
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

  /** The finger has gone: its speed stays. */
  release(time: number): void {
    const recent = this.samples.filter((sample) => sample.time >= time - SAMPLE_SECONDS);
    const first = recent[0];
    const last = recent.at(-1);
    const spent = first && last ? last.time - first.time : 0;
    this.velocity = first && last && spent > 0 ? (last.offset - first.offset) / spent : 0;
    this.samples = [];
  }

  /** The offset after `dt` seconds; at rest `velocity` is 0 and the offset lies within its bounds. */
  step(offset: number, maxOffset: number, dt: number): number {
    const edge = offset < 0 ? 0 : offset > maxOffset ? maxOffset : undefined;
    if (edge === undefined) {
      const slowed = this.velocity * Math.exp(-FRICTION * dt);
      const moved = offset + (this.velocity - slowed) / FRICTION;
      this.velocity = Math.abs(slowed) < MIN_SPEED ? 0 : slowed;
      return moved;
    }
    // A spring without swinging, solved exactly, so that the frame rate does not matter.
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
