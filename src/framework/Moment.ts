import { Listeners } from './Listeners';
import { Logger } from './Logger';

/**
 * A hook that a lower layer declares, such as "energy was spent". Features of higher layers attach functions to it.
 * If a function throws, the error is logged, and the others and the caller continue.
 */
export class Moment<Args extends readonly unknown[] = []> {
  private readonly listeners: Listeners<(...args: Args) => void>;

  constructor(order: readonly string[] = []) {
    this.listeners = new Listeners(order);
  }

  attach(name: string, listener: (...args: Args) => void): void {
    this.listeners.set(name, listener);
  }

  detach(name: string): void {
    this.listeners.delete(name);
  }

  emit(...args: Args): void {
    for (const listener of this.listeners.inOrder) {
      try {
        listener(...args);
      } catch (error) {
        Logger.error('A function that is attached to a Moment failed.', error);
      }
    }
  }
}
