import { lifecycle } from '../lifecycle';

/** Fetches files, few at a time, so that a heap of them does not stall the frames; everyone who asks for one shares it. */
export class Downloads {
  /** Files on their way at once. */
  limit = 10;
  /** New ones started together in one frame. */
  perFrame = 5;

  private readonly waiting: (() => void)[] = [];
  private readonly watchers = new Set<(url: string) => void>();
  private running = 0;
  private started = 0;

  /** Runs `fetch` when it is its turn. */
  async run<T>(url: string, fetch: () => Promise<T>): Promise<T> {
    await this.turn();
    try {
      return await fetch();
    } finally {
      this.running--;
      for (const watcher of [...this.watchers]) watcher(url);
      // A hidden page draws no frames: there each file that ends starts the next one.
      this.next();
    }
  }

  /** Hears of every file that has ended; the result stops it. */
  watch(heard: (url: string) => void): () => void {
    this.watchers.add(heard);
    return () => this.watchers.delete(heard);
  }

  get count(): number {
    return this.running + this.waiting.length;
  }

  /** The frame in which the last files began is over. */
  reset(): void {
    this.started = 0;
  }

  private turn(): Promise<void> {
    return new Promise((resolve) => {
      this.waiting.push(resolve);
      // With nothing on its way, nobody but this one could wake the queue.
      if (this.started < this.perFrame || this.running === 0) this.next();
    });
  }

  private next(): void {
    if (this.running >= this.limit) return;
    const start = this.waiting.shift();
    if (!start) return;
    this.running++;
    if (this.started++ === 0) lifecycle.scheduler.once(0, () => this.newFrame());
    start();
  }

  private newFrame(): void {
    this.started = 0;
    for (let free = this.perFrame; free > 0 && this.waiting.length > 0; free--) this.next();
  }
}
