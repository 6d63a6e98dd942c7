/*
 * Delivers values to handlers by key, synchronously and in the order of registration. `on` and
 * `off` replace the list of a key, while `all` extends one shared list, and `receive` runs both
 * kinds through `guard`.
 */
import { Logger } from '#framework/host/Logger';

type KeyHandler<Value> = (value: Value) => void;
type CatchAllHandler<Key, Value> = (key: Key, value: Value) => void;

/** Passes each message to the handlers of its key, then to the handlers for all keys. */
export class MessageDistributor<Key, Value> {
  private readonly handlers = new Map<Key, KeyHandler<Value>[]>();
  private readonly catchAll: CatchAllHandler<Key, Value>[] = [];

  on(key: Key, handler: KeyHandler<Value> | undefined): void {
    // Builds a new array, so that a handler added during `receive` does not join the loop that is
    // already running.
    if (handler) this.handlers.set(key, [...this.getHandlersWith(key), handler]);
  }

  off(key: Key, handler: KeyHandler<Value>): void {
    const list = this.getHandlersWith(key);
    const index = list.indexOf(handler);
    if (index >= 0) this.handlers.set(key, list.toSpliced(index, 1));
  }

  all(handler: CatchAllHandler<Key, Value> | undefined): void {
    if (handler) this.catchAll.push(handler);
  }

  receive(key: Key, value: Value): void {
    for (const handler of this.getHandlersWith(key)) this.guard(() => handler(value));
    // Iterates over a copy, because `all` changes this array in place.
    for (const handler of [...this.catchAll]) this.guard(() => handler(key, value));
  }

  getHandlersWith(key: Key): readonly KeyHandler<Value>[] {
    return this.handlers.get(key) ?? [];
  }

  private guard(run: () => void): void {
    try {
      run();
    } catch (error) {
      // An exception from one handler is logged here, so the remaining handlers still run.
      Logger.error('[MessageDistributor] ', error);
    }
  }
}
