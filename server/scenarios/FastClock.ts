import type { WallClock } from '#engine/Host';

/** Real time, only faster: minutes of waiting pass in seconds, over real sockets. Game and server share it. */
export class FastClock implements WallClock {
  private readonly start = Date.now();
  private readonly timers = new Set<NodeJS.Timeout>();
  private isStopped = false;

  constructor(readonly speed: number) {}

  readonly now = (): number => this.start + (Date.now() - this.start) * this.speed;

  after(milliseconds: number, run: () => void): () => void {
    if (this.isStopped) return () => {};
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      run();
    }, milliseconds / this.speed);
    this.timers.add(timer);
    return () => {
      clearTimeout(timer);
      this.timers.delete(timer);
    };
  }

  /** As when a page is closed: whatever waited never happens. */
  stop(): void {
    this.isStopped = true;
    for (const timer of this.timers) clearTimeout(timer);
    this.timers.clear();
  }
}
