/** Id of a timer. Ids are never used again. */
export type TimerId = number;

interface Timer {
  readonly id: TimerId;
  readonly run: (elapsed: number) => void;
  readonly interval: number | undefined;
  readonly owner: object | undefined;
  /** Seconds until the next call, counted from the last call or from the start of the timer. */
  duration: number;
  elapsed: number;
  /** True if the timer was created in this frame before `step()`. Its time starts with the next frame. */
  isNew: boolean;
}

/**
 * Calls functions after some game time. A timer is called at most once per frame, even if a long frame covers several
 * intervals.
 */
export class Scheduler {
  private readonly timers = new Map<TimerId, Timer>();
  private nextId: TimerId = 1;
  private inFrame = false;

  /** Calls `run` once after `delay` seconds. With 0, it is called in the next frame. */
  once(delay: number, run: (elapsed: number) => void, owner?: object): TimerId {
    return this.add(delay, undefined, run, owner);
  }

  /** Calls `run` after `delay` seconds and then every `interval` seconds. With 0, it is called in every frame. */
  every(interval: number, run: (elapsed: number) => void, delay = interval, owner?: object): TimerId {
    return this.add(delay, interval, run, owner);
  }

  cancel(id: TimerId): void {
    this.timers.delete(id);
  }

  /** Cancels the timers of this owner, or all timers if there is no owner. */
  cancelAll(owner?: object): void {
    if (!owner) {
      this.timers.clear();
      return;
    }
    for (const timer of this.timers.values()) {
      if (timer.owner === owner) this.timers.delete(timer.id);
    }
  }

  get count(): number {
    return this.timers.size;
  }

  /** Called at the start of a frame. Timers that are created between this call and `step()` start in the next frame. */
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
