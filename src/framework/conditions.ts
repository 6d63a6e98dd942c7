import { Entry } from './Entry';
import { TIMER_HANDLER_INVALID, TimerManager } from './TimerManager';

/** Decides whether a call goes through; those that do not are lost. */
export abstract class Condition {
  abstract readonly satisfaction: boolean;
  /** A call was swallowed. */
  onInvoke(): void {}
  /** The function is being called. */
  reset(): void {}
}

export class BoolCondition extends Condition {
  satisfaction = false;
}

/** Lets one call through after so many swallowed ones. */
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

/** Lets at most one call through in so many seconds. */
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

/** A function behind a condition. */
export class ConditionFunction<Args extends unknown[], R> {
  private lastArgs: Args | undefined;

  constructor(
    private readonly fn: (...args: Args) => R,
    private readonly condition: Condition,
    private readonly target?: object,
  ) {}

  /** Null when the call was swallowed. */
  invoke(...args: Args): R | null {
    this.lastArgs = args;
    if (this.condition.satisfaction) return this.flush();
    this.condition.onInvoke();
    return null;
  }

  /** Calls now, whatever the condition says, with the latest arguments. */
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

  /** At most one call in so many seconds; the others are lost. */
  static throttle<Args extends unknown[], R>(
    fn: (...args: Args) => R,
    interval = 1,
    target?: object,
  ): ConditionFunction<Args, R> {
    return new ConditionFunction(fn, new IntervalCondition(interval), target);
  }

  /** One call, so many seconds after the last of a burst. Each invocation answers what the latest call gave. */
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
