import { Listeners } from './Listeners';
import { Logger } from './Logger';

/**
 * A moment that a lower floor declares ("energy spent") and features above attach to. A feature that fails is logged
 * and never keeps the others, or the one who announced the moment, from going on.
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
        Logger.error('A feature failed at a moment of the game.', error);
      }
    }
  }
}
