import type { WallClock } from '#engine/Host';

/** Milliseconds between two looks at the time, and the most that one of them counts. */
const [LOOK, MOST] = [5, 10];

/** Milliseconds in which this process went on. What a busy machine gives to others in between is no time to answer in. */
let progress = 0;
let last = Date.now();
setInterval(() => {
  const now = Date.now();
  progress += Math.min(now - last, MOST);
  last = now;
}, LOOK).unref();

/** Real time, only faster: minutes of waiting pass in seconds, over real sockets. Game and server share it. */
export class FastClock implements WallClock {
  private readonly start = Date.now();
  private readonly timers = new Map<() => void, NodeJS.Timeout | undefined>();
  private isStopped = false;
  private isFrozen = false;

  constructor(readonly speed: number) {}

  readonly now = (): number => this.start + (Date.now() - this.start) * this.speed;

  after(milliseconds: number, run: () => void): () => void {
    if (this.isStopped) return () => {};
    const ring = () => {
      this.timers.delete(ring);
      run();
    };
    const end = progress + milliseconds / this.speed;
    const wait = () => {
      this.timers.set(
        ring,
        setTimeout(() => (end - progress > MOST ? wait() : ring()), end - progress),
      );
    };
    if (this.isFrozen) this.timers.set(ring, undefined);
    else wait();
    return () => {
      clearTimeout(this.timers.get(ring));
      this.timers.delete(ring);
    };
  }

  /** As in a tab that the browser has put to sleep. */
  freeze(): void {
    this.isFrozen = true;
    for (const timer of this.timers.values()) clearTimeout(timer);
  }

  /** Everything that was due meanwhile happens at once. */
  thaw(): void {
    this.isFrozen = false;
    for (const ring of [...this.timers.keys()]) ring();
  }

  /** As when a page is closed: whatever waited never happens. */
  stop(): void {
    this.isStopped = true;
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.timers.clear();
  }
}
