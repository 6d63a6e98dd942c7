import { ports } from '../host/ports';
import { messageOf } from '../utils/messageOf';

type Settle = (value: unknown) => void;

interface Reaction {
  readonly fulfil: Settle;
  readonly reject: Settle;
}

type Handler = ((value: never) => unknown) | null | undefined;

const PENDING = 'pending';
const RESOLVE = 'resolve';
const REJECT = 'reject';

const isPromise = (value: unknown): value is PromiseLike<unknown> =>
  value instanceof Xpromise || value instanceof Promise;
const runLater = (run: () => void): void => void ports.clock.after(0, run);

/**
 * A promise whose callbacks run in a later task (`setTimeout`), not in the microtasks of the current one. So they run
 * when everything else of the current task is done.
 * It can be combined with normal promises.
 */
export class Xpromise<T = unknown> implements PromiseLike<T> {
  static readonly PENDING = PENDING;
  static readonly RESOLVE = RESOLVE;
  static readonly REJECT = REJECT;

  status: typeof PENDING | typeof RESOLVE | typeof REJECT = PENDING;
  /** The result, or the reason of the rejection. */
  value: unknown = null;
  private readonly reactions: Reaction[] = [];
  /** True after `resolve` or `reject` was called, even if the promise still waits for another promise. */
  private isDecided = false;

  constructor(executor: (resolve: (value?: T | PromiseLike<T>) => void, reject: (reason?: unknown) => void) => void) {
    const reject = (reason: unknown) => this.decide(() => this.settle(REJECT, reason));
    try {
      executor((value) => this.decide(() => this.follow(value)), reject);
    } catch (error) {
      reject(messageOf(error));
    }
  }

  // biome-ignore lint/suspicious/noThenProperty: this is a promise
  then<A = T, B = never>(
    onFulfilled?: ((value: T) => A | PromiseLike<A>) | null,
    onRejected?: ((reason: never) => B | PromiseLike<B>) | null,
  ): Xpromise<A | B> {
    const derived = new Xpromise<A | B>(() => undefined);
    const reaction: Reaction = {
      fulfil: (value) => derived.react(onFulfilled, value, RESOLVE),
      reject: (reason) => derived.react(onRejected, reason, REJECT),
    };
    if (this.status === PENDING) this.reactions.push(reaction);
    else runLater(() => this.run(reaction));
    return derived;
  }

  catch<B = never>(onRejected?: ((reason: never) => B | PromiseLike<B>) | null): Xpromise<T | B> {
    return this.then(undefined, onRejected);
  }

  finally(fn?: () => unknown): Xpromise<T> {
    return this.then(
      (value) => Xpromise.resolve(fn?.()).then(() => value),
      (reason) => Xpromise.resolve(fn?.()).then(() => Xpromise.reject(reason)),
    );
  }

  static resolve<T>(value?: T | PromiseLike<T>): Xpromise<Awaited<T>> {
    return new Xpromise((resolve) => resolve((value ?? null) as Awaited<T>));
  }

  static reject<T = never>(reason?: unknown): Xpromise<T> {
    return new Xpromise((_, reject) => reject(reason));
  }

  static all<T>(list: readonly (T | PromiseLike<T>)[]): Xpromise<Awaited<T>[]> {
    return new Xpromise((resolve, reject) => {
      const results: Awaited<T>[] = [];
      let missing = list.length;
      if (missing === 0) resolve(results);
      list.forEach((item, index) => {
        Xpromise.resolve(item).then((value) => {
          results[index] = value;
          if (--missing === 0) resolve(results);
        }, reject);
      });
    });
  }

  static race<T>(list: readonly (T | PromiseLike<T>)[]): Xpromise<Awaited<T>> {
    return new Xpromise((resolve, reject) => {
      for (const item of list) Xpromise.resolve(item).then(resolve, reject);
    });
  }

  private decide(settle: () => void): void {
    if (this.isDecided) return;
    this.isDecided = true;
    settle();
  }

  private follow(value: unknown): void {
    if (value === this) this.settle(REJECT, new TypeError('Chaining cycle detected for XPromise'));
    else if (isPromise(value)) {
      value.then(
        (result) => this.follow(result),
        (reason: unknown) => this.settle(REJECT, reason),
      );
    } else this.settle(RESOLVE, value);
  }

  private settle(status: typeof RESOLVE | typeof REJECT, value: unknown): void {
    this.status = status;
    this.value = value;
    runLater(() => {
      for (const reaction of this.reactions.splice(0)) this.run(reaction);
    });
  }

  private run({ fulfil, reject }: Reaction): void {
    if (this.status === RESOLVE) fulfil(this.value);
    else reject(this.value);
  }

  /**
   * Settles this promise with the result of a handler. Without a handler, uses the result or the reason of the previous
   * promise.
   */
  private react(handler: Handler, value: unknown, status: typeof RESOLVE | typeof REJECT): void {
    if (typeof handler !== 'function') {
      this.settle(status, value);
      return;
    }
    try {
      this.follow(handler(value as never));
    } catch (error) {
      this.settle(REJECT, messageOf(error));
    }
  }
}
