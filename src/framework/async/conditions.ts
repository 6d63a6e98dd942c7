import { Entry } from '../Entry';
import { TIMER_HANDLER_INVALID, TimerManager } from '../time/TimerManager';

/** Decides if a call of a function is executed or ignored. */
export abstract class Condition {
  abstract readonly satisfaction: boolean;
  /** Called when a call was not executed. */
  onInvoke(): void {}
  /** Called before a call is executed, except by `flush(false)`. */
  reset(): void {}
}

export class BoolCondition extends Condition {
  satisfaction = false;
}

/** Ignores `threshold` calls, then executes one. */
export class CountCondition extends Condition {
  private count = 0;

  constructor(readonly threshold: number) {
    super();
  }

  get satisfaction(): boolean {
    return this.count >= this.threshold;
  }

  override onInvoke(): void {
    this.count++;
  }

  override reset(): void {
    this.count = 0;
  }
}

/** Executes at most one call in `thresholdInterval` seconds. */
export class IntervalCondition extends Condition {
  private timer = TIMER_HANDLER_INVALID;

  constructor(readonly thresholdInterval: number) {
    super();
  }

  get satisfaction(): boolean {
    return !Entry.getManager(TimerManager)?.isTimerRunning(this.timer);
  }

  override reset(): void {
    if (this.thresholdInterval <= 0) return;
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(this.timer);
    this.timer = timers?.delayCall(this.thresholdInterval, () => undefined) ?? TIMER_HANDLER_INVALID;
  }
}

export class StatusCondition extends Condition {
  constructor(private readonly predicate?: () => boolean) {
    super();
  }

  get satisfaction(): boolean {
    return this.predicate?.() ?? false;
  }
}

/** A function that `invoke` executes only if a condition is met. */
export class ConditionFunction<Args extends unknown[], R> {
  private lastArgs: Args | undefined;

  constructor(
    private readonly fn: (...args: Args) => R,
    private readonly condition: Condition,
    private readonly target?: object,
  ) {}

  /** Calls the function if the condition is met. Returns null if the call was not executed. */
  invoke(...args: Args): R | null {
    this.lastArgs = args;
    if (this.condition.satisfaction) return this.flush();
    this.condition.onInvoke();
    return null;
  }

  /** Executes the function with the latest arguments, even if the condition is not met. */
  flush(reset = true): R {
    if (reset) this.condition.reset();
    return this.fn.apply(this.target, this.lastArgs ?? ([] as unknown as Args));
  }

  getCondition(): Condition {
    return this.condition;
  }
}

export class ConditionFunctionCenter {
  static condition<Args extends unknown[], R>(
    fn: (...args: Args) => R,
    condition: Condition,
    target?: object,
  ): ConditionFunction<Args, R> {
    return new ConditionFunction(fn, condition, target);
  }

  /** Executes at most one call in `interval` seconds. Ignores the others, but `flush` can execute the latest one. */
  static throttle<Args extends unknown[], R>(
    fn: (...args: Args) => R,
    interval = 1,
    target?: object,
  ): ConditionFunction<Args, R> {
    return new ConditionFunction(fn, new IntervalCondition(interval), target);
  }

  /**
   * Executes only the last one of several quick calls, `delay` seconds after it. Each call returns the result of the
   * previous execution.
   */
  static debounce<Args extends unknown[], R>(
    fn: (...args: Args) => R,
    delay = 0.05,
    target?: object,
  ): ConditionFunction<Args, R | null> {
    const always = new BoolCondition();
    always.satisfaction = true;
    let timer = TIMER_HANDLER_INVALID;
    let result: R | null = null;
    const postpone = (...args: Args): R | null => {
      const timers = Entry.getManager(TimerManager);
      timers?.cancel(timer);
      timer =
        timers?.delayCall(delay, () => {
          result = fn.apply(target, args);
        }) ?? TIMER_HANDLER_INVALID;
      return result;
    };
    return new ConditionFunction(postpone, always, target);
  }
}
