import type { WallClock } from '#engine/Host';

/** Milliseconds between two updates of `runningMs`, and the largest number of milliseconds that one update can add. */
const [MEASURE_MS, MAX_STEP_MS] = [5, 10];

/**
 * Elapsed milliseconds, without long pauses of this process. Timers use them, so that a busy machine does not cause
 * timeouts.
 */
let runningMs = 0;
let last = Date.now();
setInterval(() => {
  const now = Date.now();
  runningMs += Math.min(now - last, MAX_STEP_MS);
  last = now;
}, MEASURE_MS).unref();

/** A clock that runs faster than real time, so that minutes of the game pass in seconds. */
export class FastClock implements WallClock {
  private readonly start = Date.now();
  private readonly timers = new Map<() => void, NodeJS.Timeout | undefined>();
  private isStopped = false;
  private isSuspended = false;

  constructor(readonly speed: number) {}

  readonly now = (): number => this.start + (Date.now() - this.start) * this.speed;

  after(milliseconds: number, run: () => void): () => void {
    if (this.isStopped) return () => {};
    const ring = () => {
      this.timers.delete(ring);
      run();
    };
    const end = runningMs + milliseconds / this.speed;
    const wait = () => {
      this.timers.set(
        ring,
        setTimeout(() => (end - runningMs > MAX_STEP_MS ? wait() : ring()), end - runningMs),
      );
    };
    if (this.isSuspended) this.timers.set(ring, undefined);
    else wait();
    return () => {
      clearTimeout(this.timers.get(ring));
      this.timers.delete(ring);
    };
  }

  /** Stops all timers, as in a tab that the browser has suspended. */
  suspend(): void {
    this.isSuspended = true;
    for (const timer of this.timers.values()) clearTimeout(timer);
  }

  /** Runs all timers at once, whether their time has come or not. */
  resume(): void {
    this.isSuspended = false;
    for (const ring of [...this.timers.keys()]) ring();
  }

  /** Cancels all timers, as when a page is closed. */
  stop(): void {
    this.isStopped = true;
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.timers.clear();
  }
}
