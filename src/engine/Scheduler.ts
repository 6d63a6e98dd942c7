/** Identifies one running timer of a `Scheduler`; never reused. */
export type TimerId = number;

interface Timer {
  readonly id: TimerId;
  readonly run: (elapsed: number) => void;
  readonly interval: number | undefined;
  readonly owner: object | undefined;
  /** Seconds to wait from the start or the last firing. */
  duration: number;
  elapsed: number;
  /** Made in this frame before the timers ran: it starts counting with the next one. */
  isNew: boolean;
}

/**
 * Runs functions on frame time. A timer fires at most once a frame, at the first frame where the time since its
 * start or last firing reaches its value; a late frame is never caught up.
 */
export class Scheduler {
  private readonly timers = new Map<TimerId, Timer>();
  private nextId: TimerId = 1;
  private inFrame = false;

  /** Runs once after `delay` seconds; 0 is the next frame. */
  once(delay: number, run: (elapsed: number) => void, owner?: object): TimerId {
    return this.add(delay, undefined, run, owner);
  }

  /** Runs after `delay` seconds and then every `interval` seconds; 0 is every frame. */
  every(interval: number, run: (elapsed: number) => void, delay = interval, owner?: object): TimerId {
    return this.add(delay, interval, run, owner);
  }

  cancel(id: TimerId): void {
    this.timers.delete(id);
  }

  /** Cancels the timers of one owner, or all timers. */
  cancelAll(owner?: object): void {
    if (!owner) {
      this.timers.clear();
      return;
    }
    for (const timer of this.timers.values()) {
      if (timer.owner === owner) this.timers.delete(timer.id);
    }
  }

  isRunning(id: TimerId): boolean {
    return this.timers.has(id);
  }

  get count(): number {
    return this.timers.size;
  }

  /** From here until `step`, new timers wait for the next frame. */
  beginFrame(): void {
    this.inFrame = true;
  }

  step(dt: number, onError: (error: unknown) => void): void {
    this.inFrame = false;
    for (const timer of [...this.timers.values()]) {
      if (!this.timers.has(timer.id)) continue;
      if (timer.isNew) {
        timer.isNew = false;
        continue;
      }
      timer.elapsed += dt;
      if (timer.elapsed < timer.duration) continue;
      const elapsed = timer.elapsed;
      timer.elapsed = 0;
      if (timer.interval === undefined) this.timers.delete(timer.id);
      else timer.duration = timer.interval;
      try {
        timer.run(elapsed);
      } catch (error) {
        onError(error);
      }
    }
  }

  private add(
    delay: number,
    interval: number | undefined,
    run: (elapsed: number) => void,
    owner: object | undefined,
  ): TimerId {
    const id = this.nextId++;
    this.timers.set(id, { id, run, interval, owner, duration: Math.max(0, delay), elapsed: 0, isNew: this.inFrame });
    return id;
  }
}
