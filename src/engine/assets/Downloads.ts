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
  private startedInFrame = 0;

  /** Runs `fetch` when it is its turn. */
  async run<T>(url: string, fetch: () => Promise<T>): Promise<T> {
    await this.waitForTurn();
    try {
      return await fetch();
    } finally {
      this.running--;
      for (const watcher of [...this.watchers]) watcher(url);
      // A hidden page draws no frames: there each file that ends starts the next one.
      this.startNext();
    }
  }

  /** Hears of every file that has ended; the result stops it. */
  watch(listener: (url: string) => void): () => void {
    this.watchers.add(listener);
    return () => this.watchers.delete(listener);
  }

  get count(): number {
    return this.running + this.waiting.length;
  }

  /** The frame in which the last files began is over. */
  reset(): void {
    this.startedInFrame = 0;
  }

  private waitForTurn(): Promise<void> {
    return new Promise((resolve) => {
      this.waiting.push(resolve);
      // With nothing on its way, nobody but this one could wake the queue.
      if (this.startedInFrame < this.perFrame || this.running === 0) this.startNext();
    });
  }

  private startNext(): void {
    if (this.running >= this.limit) return;
    const start = this.waiting.shift();
    if (!start) return;
    this.running++;
    if (this.startedInFrame++ === 0) lifecycle.scheduler.once(0, () => this.startBatch());
    start();
  }

  private startBatch(): void {
    this.startedInFrame = 0;
    for (let free = this.perFrame; free > 0 && this.waiting.length > 0; free--) this.startNext();
  }
}
