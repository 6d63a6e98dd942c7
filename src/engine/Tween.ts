import { type Easing, ease } from './easing';

/** Result of `finished()`. The promise is resolved in all three cases. */
export type TweenEnd = 'finished' | 'stopped' | 'destroyed';

type NumberKeys<T> = { [K in keyof T]: T[K] extends number ? K : never }[keyof T];
export type TweenProps<T> = { readonly [K in NumberKeys<T>]?: number };

export interface TweenOptions<T> {
  readonly easing?: Easing;
  /** Called in each frame of this step, after the properties have changed. `ratio` is the eased progress. */
  readonly onUpdate?: (target: T, ratio: number) => void;
}

/**
 * A step that is being played. `advance` plays it for `dt` seconds. It returns undefined if the step is not complete
 * yet, otherwise the seconds that are left for the next step.
 */
export interface RunningStep {
  advance(dt: number): number | undefined;
}

/** Creates a new `RunningStep` each time, so that a tween can be repeated, restarted and cloned. */
type Step<T> = (target: T) => RunningStep;

const isDestroyed = (target: unknown): boolean => (target as { isValid?: boolean }).isValid === false;

/** The members of a tween that do not depend on the type of its target. */
export interface AnyTween {
  readonly target: object;
  readonly tagNumber: number | undefined;
  readonly endless: boolean;
  /**
   * Starts the steps on this tween's own target, as a part of another tween. The other tween calls `advance` on the
   * result.
   */
  beginOwn(): RunningStep;
  advance(dt: number): void;
  stop(): void;
}

/** All running tweens. They also run on inactive nodes, and end when their target is destroyed. */
export class Tweens {
  private running = new Set<AnyTween>();
  private stepping = false;

  add(tween: AnyTween): void {
    this.running.add(tween);
  }

  remove(tween: AnyTween): void {
    this.running.delete(tween);
  }

  /** True from `beginFrame()` to `step()`. A tween that is started in this time does not move before the next frame. */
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

  /**
   * Stops all tweens with this target. If it is a node, the tweens of its components continue, because they have
   * another target.
   */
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

  /** Number of running tweens that do not repeat forever. */
  get finiteCount(): number {
    let count = 0;
    for (const tween of this.running) if (!tween.endless) count++;
    return count;
  }

  reset(): void {
    for (const tween of [...this.running]) tween.stop();
  }
}

export const tweens = new Tweens();

/**
 * Animates the properties of one object in steps. Start it with `start()` or `finished()`, or add it to another tween.
 */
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

  /** Calls `onUpdate` in each frame with the eased progress. */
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

  /** Adds the steps of other tweens, one tween after the other. They change this tween's target. */
  sequence(...others: Tween<T>[]): this {
    this.endless ||= others.some((other) => other.endless);
    for (const other of others) this.push((target) => other.begin(target));
    return this;
  }

  /** Plays other tweens at the same time, and continues when all are complete. Each of them changes its own target. */
  parallel(...others: AnyTween[]): this {
    this.endless ||= others.some((other) => other.endless);
    return this.push(() => createParallel(others.map((other) => other.beginOwn())));
  }

  /** Repeats all steps that were added so far. `times` includes the first time, so 1 plays them once. */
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

  /**
   * Returns a tween with the same steps for another target. It is not started. Tweens in `parallel` keep their own
   * targets.
   */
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

  /** Stops the tween. The target does not jump to its final values. */
  stop(): void {
    this.end('stopped');
  }

  /** Starts the tween if it is not running. The promise is resolved when the tween ends. */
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
    // A callback of the step may have stopped or restarted this tween.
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

/** Creates a tween, such as `tween(node).to(0.3, { scale: 1 }, { easing: 'backOut' }).call(done).start()`. */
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
        // Steps without a duration that repeat forever are played once per frame. Otherwise this loop would never end.
        if (after >= before && times === Number.POSITIVE_INFINITY) return undefined;
      }
      return rest;
    },
  };
}
