import { Logger } from '../host/Logger';
import { Listeners } from './Listeners';

/**
 * A hook, such as "energy was spent". Other files attach functions to it, so a lower layer can call functions of higher
 * layers.
 * If a function throws, the error is logged, and the others still run.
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
