import { lifecycle } from '#engine/lifecycle';
import type { Scheduler, TimerId } from '#engine/Scheduler';
import { BaseManager } from './BaseManager';
import { Entry } from './Entry';
import { registerClass } from './registry';

/** Stands for "no timer". */
export const TIMER_HANDLER_INVALID = 0;

/** A loop without delay starts with the next frame instead of waiting its first interval. */
const SHORTEST_DELAY = 0.0001;

interface Timer {
  readonly id: TimerId;
  readonly run: () => void;
}

/** Delayed and repeated calls on the game's frame time, in seconds, each named by a handle. */
@registerClass('TimerManager')
export class TimerManager extends BaseManager {
  private scheduler: Scheduler | undefined;
  private lastHandle = TIMER_HANDLER_INVALID;
  private readonly timers = new Map<number, Timer>();

  static get instance(): TimerManager | undefined {
    return Entry.getManager(TimerManager);
  }

  override onInit(): void {
    this.timers.clear();
    this.lastHandle = TIMER_HANDLER_INVALID;
  }

  override onDestroy(): void {
    this.cancelAll();
  }

  /** Before this nothing can be scheduled. */
  setupTimer(scheduler: Scheduler = lifecycle.scheduler): void {
    this.scheduler = scheduler;
  }

  delayCall(delay: number, fn: () => void): number {
    return this.start((handle, scheduler) => {
      const run = () => {
        this.timers.delete(handle);
        fn();
      };
      return { run, id: scheduler.once(delay, run, this) };
    });
  }

  nextFrameCall(fn: () => void): number {
    return this.delayCall(0, fn);
  }

  /** First after `delay`, then once per `interval`, until cancelled. */
  loopCall(delay: number, interval: number, fn: () => void): number {
    return this.start((_, scheduler) => this.loop(scheduler, delay, interval, fn));
  }

  loopCallWithoutDelay(interval: number, fn: () => void): number {
    return this.loopCall(0, interval, fn);
  }

  /** Each time `predicate` is asked first, with the number of calls so far; true ends the loop. */
  loopCallUntil(delay: number, interval: number, fn: () => void, predicate: (count: number) => boolean): number {
    let count = 0;
    return this.start((handle, scheduler) =>
      this.loop(scheduler, delay, interval, () => {
        if (predicate(count)) {
          this.cancel(handle);
          return;
        }
        fn();
        count++;
      }),
    );
  }

  /** Despite its name it starts with the next frame. */
  loopCallUntilWithDelay(interval: number, fn: () => void, predicate: (count: number) => boolean): number {
    return this.loopCallUntil(0, interval, fn, predicate);
  }

  repeatCall(delay: number, times: number, interval: number, fn: () => void): number {
    if (times <= 0) return TIMER_HANDLER_INVALID;
    return this.loopCallUntil(delay, interval, fn, (count) => count >= times);
  }

  repeatCallWithoutDelay(times: number, interval: number, fn: () => void): number {
    return this.repeatCall(0, times, interval, fn);
  }

  cancel(handle: number): void {
    const timer = this.timers.get(handle);
    if (!timer) return;
    this.timers.delete(handle);
    this.scheduler?.cancel(timer.id);
  }

  /** Every timer of the game, whoever started it. */
  cancelAll(): void {
    this.scheduler?.cancelAll(this);
    this.timers.clear();
    this.lastHandle = TIMER_HANDLER_INVALID;
  }

  isTimerValid(handle: number): boolean {
    return handle !== TIMER_HANDLER_INVALID;
  }

  isTimerRunning(handle: number): boolean {
    return this.timers.has(handle);
  }

  /** Does now what the timer would do next, and ends it. */
  executeOnce(handle: number): boolean {
    const timer = this.timers.get(handle);
    if (!timer) return false;
    this.cancel(handle);
    timer.run();
    return true;
  }

  private loop(scheduler: Scheduler, delay: number, interval: number, run: () => void): Timer {
    return { run, id: scheduler.every(interval, run, Math.max(SHORTEST_DELAY, delay), this) };
  }

  private start(schedule: (handle: number, scheduler: Scheduler) => Timer): number {
    if (!this.scheduler) return TIMER_HANDLER_INVALID;
    const handle = ++this.lastHandle;
    this.timers.set(handle, schedule(handle, this.scheduler));
    return handle;
  }
}
