import type { WallClock } from '#engine/Host';

interface Timer {
  readonly at: number;
  readonly run: () => void;
  handle: ReturnType<typeof setTimeout>;
}

/** The device's clock, which tools can move ahead. Nobody moves it back: for the game, time only goes on. */
export class PageClock implements WallClock {
  private ahead = 0;
  private last = 0;
  private readonly timers = new Set<Timer>();

  now(): number {
    const time = Date.now();
    this.ahead += Math.max(0, this.last - time);
    this.last = time;
    return time + this.ahead;
  }

  after(milliseconds: number, run: () => void): () => void {
    const timer: Timer = {
      at: this.now() + milliseconds,
      run,
      handle: setTimeout(() => this.ring(timer), milliseconds),
    };
    this.timers.add(timer);
    return () => {
      clearTimeout(timer.handle);
      this.timers.delete(timer);
    };
  }

  forward(milliseconds: number): void {
    this.ahead += milliseconds;
    for (const timer of this.timers) {
      clearTimeout(timer.handle);
      timer.handle = setTimeout(() => this.ring(timer), Math.max(0, timer.at - this.now()));
    }
  }

  private ring(timer: Timer): void {
    if (this.timers.delete(timer)) timer.run();
  }
}
