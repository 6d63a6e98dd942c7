/*
 * Provides the game's time as the device's time plus an offset that only `now` and `forward`
 * change. Timers remember their due time on this clock, so `forward` can restart them with the
 * time that remains.
 */
import type { WallClock } from '#engine/Host';

interface Timer {
  readonly at: number;
  readonly run: () => void;
  handle: ReturnType<typeof setTimeout>;
}

/** A clock that follows the device's clock, but never runs backwards. Tools can move it forward. */
export class PageClock implements WallClock {
  private offset = 0;
  private lastTime = 0;
  private readonly timers = new Set<Timer>();

  now(): number {
    const time = Date.now();
    // If the device's time fell from 1,000 to 400 since the last call, the offset grows by 600 and
    // the result stays the same.
    this.offset += Math.max(0, this.lastTime - time);
    this.lastTime = time;
    return time + this.offset;
  }

  after(milliseconds: number, run: () => void): () => void {
    const timer: Timer = {
      at: this.now() + milliseconds,
      run,
      handle: setTimeout(() => this.fire(timer), milliseconds),
    };
    this.timers.add(timer);
    return () => {
      clearTimeout(timer.handle);
      this.timers.delete(timer);
    };
  }

  forward(milliseconds: number): void {
    this.offset += milliseconds;
    for (const timer of this.timers) {
      clearTimeout(timer.handle);
      // Overdue timers get a delay of 0, so they still run later and not within `forward`.
      timer.handle = setTimeout(() => this.fire(timer), Math.max(0, timer.at - this.now()));
    }
  }

  private fire(timer: Timer): void {
    // `delete` returns false for a cancelled timer or one that has already run, so `run` is called
    // at most once.
    if (this.timers.delete(timer)) timer.run();
  }
}
