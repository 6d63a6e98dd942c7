import { lifecycle } from '#engine/lifecycle';
import type { Scheduler, TimerId } from '#engine/Scheduler';
import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { Entry } from '../Entry';

/** The handle for "no timer". */
export const TIMER_HANDLER_INVALID = 0;

/** Smallest delay of a loop. With it, the loop starts in the next frame. */
const MIN_DELAY_SECONDS = 0.0001;

interface Timer {
  readonly id: TimerId;
  readonly run: () => void;
}

/** Calls functions later or repeatedly. All times are in seconds of game time. Each timer has a handle. */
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

  /** Sets the scheduler. Must be called before the first timer is started. */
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

  /** Calls `fn` after `delay` seconds, and then every `interval` seconds until the timer is cancelled. */
  loopCall(delay: number, interval: number, fn: () => void): number {
    return this.start((_, scheduler) => this.loop(scheduler, delay, interval, fn));
  }

  loopCallWithoutDelay(interval: number, fn: () => void): number {
    return this.loopCall(0, interval, fn);
  }

  /**
   * Like `loopCall`, but calls `predicate` before each call of `fn`, with the number of earlier calls. The loop ends
   * when `predicate` returns true.
   */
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

  /** Like `loopCallUntil` without a delay: starts in the next frame, although the name says "with delay". */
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

  /** Cancels all timers of this manager, whichever feature has started them. */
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

  /** Runs the function of a timer now, and ends the timer. Returns false if the timer does not exist. */
  executeOnce(handle: number): boolean {
    const timer = this.timers.get(handle);
    if (!timer) return false;
    this.cancel(handle);
    timer.run();
    return true;
  }

  private loop(scheduler: Scheduler, delay: number, interval: number, run: () => void): Timer {
    return { run, id: scheduler.every(interval, run, Math.max(MIN_DELAY_SECONDS, delay), this) };
  }

  private start(schedule: (handle: number, scheduler: Scheduler) => Timer): number {
    if (!this.scheduler) return TIMER_HANDLER_INVALID;
    const handle = ++this.lastHandle;
    this.timers.set(handle, schedule(handle, this.scheduler));
    return handle;
  }
}
