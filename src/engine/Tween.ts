import { type Easing, ease } from './easing';

/** How an awaited tween ended. Whoever waits gets an answer in every case. */
export type TweenEnd = 'finished' | 'stopped' | 'destroyed';

type NumberKeys<T> = { [K in keyof T]: T[K] extends number ? K : never }[keyof T];
export type TweenProps<T> = { readonly [K in NumberKeys<T>]?: number };

export interface TweenOptions<T> {
  readonly easing?: Easing;
  /** Called each frame of the step with the target and the eased ratio, after the values were written. */
  readonly onUpdate?: (target: T, ratio: number) => void;
}

/** One run of a step. `advance` gives the time it left over, or nothing while it goes on. */
export interface RunningStep {
  advance(dt: number): number | undefined;
}

/** Steps are descriptions: each run starts one anew, so that tweens can repeat, restart and be cloned. */
type Step<T> = (target: T) => RunningStep;

const isDestroyed = (target: unknown): boolean => (target as { isValid?: boolean }).isValid === false;

/** What the running tweens know of one, whatever its target is. */
export interface AnyTween {
  readonly target: object;
  readonly tagNumber: number | undefined;
  /** Repeats for ever, so nobody should wait for it. */
  readonly endless: boolean;
  /** A run of its steps on its own target, for another tween to drive. */
  beginOwn(): RunningStep;
  advance(dt: number): void;
  stop(): void;
}

/** All running tweens. They run on inactive nodes too, and end silently with a destroyed target. */
export class Tweens {
  private running = new Set<AnyTween>();
  private stepping = false;

  add(tween: AnyTween): void {
    this.running.add(tween);
  }

  remove(tween: AnyTween): void {
    this.running.delete(tween);
  }

  /** Between here and `step`, new tweens wait for the next frame. */
  get inFrame(): boolean {
    return this.stepping;
  }

  beginFrame(): void {
    this.stepping = true;
  }

  step(dt: number, onError: (error: unknown) => void): void {
    this.stepping = false;
    for (const tween of [...this.running]) {
      if (!this.running.has(tween)) continue;
      try {
        tween.advance(dt);
      } catch (error) {
        tween.stop();
        onError(error);
      }
    }
  }

  /** Stops those of exactly this object: the tweens of a node's components are not the node's. */
  stopAllByTarget(target: object): void {
    for (const tween of [...this.running]) if (tween.target === target) tween.stop();
  }

  isTweening(target: object): boolean {
    for (const tween of this.running) if (tween.target === target) return true;
    return false;
  }

  get count(): number {
    return this.running.size;
  }

  /** How many will end by themselves. */
  get ending(): number {
    let count = 0;
    for (const tween of this.running) if (!tween.endless) count++;
    return count;
  }

  reset(): void {
    for (const tween of [...this.running]) tween.stop();
  }
}

export const tweens = new Tweens();

/** A chain of steps on one object, built first and started by `start`. */
export class Tween<T extends object> {
  tagNumber: number | undefined;
  endless = false;
  private steps: Step<T>[] = [];
  private run: RunningStep | undefined;
  private isNew = false;
  private endCallbacks: ((end: TweenEnd) => void)[] = [];

  constructor(readonly target: T) {}

  to(duration: number, props: TweenProps<T>, options?: TweenOptions<T>): this {
    return this.addPropertyStep(duration, props, options, (_from, value) => value);
  }

  by(duration: number, props: TweenProps<T>, options?: TweenOptions<T>): this {
    return this.addPropertyStep(duration, props, options, (from, value) => from + value);
  }

  /** Calls back each frame with the eased ratio from 0 to 1. */
  progress(duration: number, onUpdate: (ratio: number, target: T) => void, easing: Easing = 'linear'): this {
    return this.push((target) => createTimedStep(duration, (ratio) => onUpdate(ease(easing, ratio), target)));
  }

  delay(duration: number): this {
    return this.push(() => createTimedStep(duration, () => {}));
  }

  call(run: (target: T) => void): this {
    return this.push((target) => createInstantStep(() => run(target)));
  }

  set(props: Partial<T>): this {
    return this.push((target) => createInstantStep(() => Object.assign(target, props)));
  }

  /** Appends the steps of other tweens, one after another; they run on this tween's target. */
  sequence(...others: Tween<T>[]): this {
    this.endless ||= others.some((other) => other.endless);
    for (const other of others) this.push((target) => other.begin(target));
    return this;
  }

  /** Runs other tweens at once; it lasts as long as the longest. Each keeps its own target. */
  parallel(...others: AnyTween[]): this {
    this.endless ||= others.some((other) => other.endless);
    return this.push(() => createParallel(others.map((other) => other.beginOwn())));
  }

  /** Appends what was built so far again, until it has run `times` times. */
  repeat(times: number): this {
    if (times === Number.POSITIVE_INFINITY) this.endless = true;
    const steps = this.steps;
    this.steps = [(target) => createRepeat(() => createSequence(steps, target), times)];
    return this;
  }

  repeatForever(): this {
    return this.repeat(Number.POSITIVE_INFINITY);
  }

  tag(tag: number): this {
    this.tagNumber = tag;
    return this;
  }

  /** The same steps for another target. */
  clone<U extends T>(target: U): Tween<U> {
    const copy = new Tween<U>(target);
    copy.steps = [...this.steps] as Step<U>[];
    copy.tagNumber = this.tagNumber;
    copy.endless = this.endless;
    return copy;
  }

  start(): this {
    if (this.run) this.stop();
    this.run = this.begin(this.target);
    this.isNew = tweens.inFrame;
    tweens.add(this);
    return this;
  }

  /** Ends it where it is; a stopped tween calls nothing any more. */
  stop(): void {
    this.end('stopped');
  }

  get isRunning(): boolean {
    return this.run !== undefined;
  }

  /** Starts if need be, and tells how it ended. */
  finished(): Promise<TweenEnd> {
    if (!this.run) this.start();
    return new Promise((resolve) => this.endCallbacks.push(resolve));
  }

  advance(dt: number): void {
    if (isDestroyed(this.target)) {
      this.end('destroyed');
      return;
    }
    if (this.isNew) {
      this.isNew = false;
      return;
    }
    const run = this.run;
    const rest = run?.advance(dt);
    // A step may have stopped or restarted this very tween.
    if (rest !== undefined && this.run === run) this.end('finished');
  }

  beginOwn(): RunningStep {
    return this.begin(this.target);
  }

  begin(target: T): RunningStep {
    return createSequence(this.steps, target);
  }

  private push(step: Step<T>): this {
    this.steps.push(step);
    return this;
  }

  private addPropertyStep(
    duration: number,
    props: TweenProps<T>,
    { easing = 'linear', onUpdate }: TweenOptions<T> = {},
    endValue: (from: number, value: number) => number,
  ): this {
    const keys = Object.keys(props) as NumberKeys<T>[];
    return this.push((target) => {
      const values = target as Record<NumberKeys<T>, number>;
      let ends: { key: NumberKeys<T>; from: number; to: number }[] | undefined;
      return createTimedStep(duration, (ratio) => {
        ends ??= keys.map((key) => ({ key, from: values[key], to: endValue(values[key], props[key] ?? 0) }));
        const eased = ease(easing, ratio);
        for (const { key, from, to } of ends) values[key] = ratio >= 1 ? to : from + (to - from) * eased;
        onUpdate?.(target, eased);
      });
    });
  }

  private end(how: TweenEnd): void {
    if (!this.run) return;
    this.run = undefined;
    tweens.remove(this);
    const callbacks = this.endCallbacks;
    this.endCallbacks = [];
    for (const resolve of callbacks) resolve(how);
  }
}

/** `tween(node).to(0.3, { scale: 1 }, { easing: 'backOut' }).call(done).start()` */
export function tween<T extends object>(target: T): Tween<T> {
  return new Tween(target);
}

function createTimedStep(duration: number, show: (ratio: number) => void): RunningStep {
  let elapsed = 0;
  return {
    advance(dt) {
      elapsed += dt;
      if (elapsed < duration) {
        show(elapsed / duration);
        return undefined;
      }
      show(1);
      return elapsed - duration;
    },
  };
}

function createInstantStep(act: () => void): RunningStep {
  return {
    advance(dt) {
      act();
      return dt;
    },
  };
}

function createSequence<T>(steps: readonly Step<T>[], target: T): RunningStep {
  let index = 0;
  let run: RunningStep | undefined;
  return {
    advance(dt) {
      let rest: number | undefined = dt;
      while (index < steps.length) {
        run ??= steps[index]?.(target);
        rest = run?.advance(rest ?? 0);
        if (rest === undefined || isDestroyed(target)) return undefined;
        run = undefined;
        index++;
      }
      return rest;
    },
  };
}

function createParallel(runs: (RunningStep | undefined)[]): RunningStep {
  return {
    advance(dt) {
      let least = dt;
      for (const [index, run] of runs.entries()) {
        const rest = run?.advance(dt);
        if (!run) continue;
        if (rest === undefined) continue;
        least = Math.min(least, rest);
        runs[index] = undefined;
      }
      return runs.some((run) => run) ? undefined : least;
    },
  };
}

function createRepeat(begin: () => RunningStep, times: number): RunningStep {
  let done = 0;
  let run = begin();
  return {
    advance(dt) {
      let rest = dt;
      while (done < times) {
        const before = rest;
        const after = run.advance(rest);
        if (after === undefined) return undefined;
        done++;
        run = begin();
        rest = after;
        // Rounds that take no time would never end within a frame.
        if (after >= before && times === Number.POSITIVE_INFINITY) return undefined;
      }
      return rest;
    },
  };
}
