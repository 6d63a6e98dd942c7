import { lifecycle } from '../lifecycle';

/** Queue for downloads. It limits their number, so that the game does not stutter while it loads many files. */
export class Downloads {
  /** Maximum number of downloads at the same time. */
  limit = 10;
  /** Maximum number of downloads that start in one frame. More can start after others have ended. */
  perFrame = 5;

  private readonly waiting: (() => void)[] = [];
  private readonly watchers = new Set<(url: string) => void>();
  private running = 0;
  private startedInFrame = 0;

  /** Waits until the queue has a free slot, then calls `fetch` and returns its result. */
  async run<T>(url: string, fetch: () => Promise<T>): Promise<T> {
    await this.waitForTurn();
    try {
      return await fetch();
    } finally {
      this.running--;
      for (const watcher of [...this.watchers]) watcher(url);
      // Also starts the next download here, because a hidden browser tab has no frames in which it could start.
      this.startNext();
    }
  }

  /** Calls `listener` after each download, failed ones included. Returns a function that removes the listener. */
  watch(listener: (url: string) => void): () => void {
    this.watchers.add(listener);
    return () => this.watchers.delete(listener);
  }

  get count(): number {
    return this.running + this.waiting.length;
  }

  /** Resets the number of downloads that have started in this frame. */
  reset(): void {
    this.startedInFrame = 0;
  }

  private waitForTurn(): Promise<void> {
    return new Promise((resolve) => {
      this.waiting.push(resolve);
      // If no download is running, this one must start now. Otherwise it would wait for the next frame, and a hidden
      // browser tab has no frames.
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
