import { Logger } from '../host/Logger';
import { Listeners } from './Listeners';

/**
 * A hook with a question, such as "is a weekly pass valid?". Other files attach functions that answer it, so a lower
 * layer can ask higher layers.
 * The first answer that is neither undefined nor `defaultAnswer` counts.
 */
export class Question<Args extends readonly unknown[], Answer> {
  private readonly listeners: Listeners<(...args: Args) => Answer | undefined>;

  constructor(
    private readonly defaultAnswer: Answer,
    order: readonly string[] = [],
  ) {
    this.listeners = new Listeners(order);
  }

  attach(name: string, listener: (...args: Args) => Answer | undefined): void {
    this.listeners.set(name, listener);
  }

  detach(name: string): void {
    this.listeners.delete(name);
  }

  ask(...args: Args): Answer {
    for (const listener of this.listeners.inOrder) {
      try {
        const answer = listener(...args);
        if (answer !== undefined && answer !== this.defaultAnswer) return answer;
      } catch (error) {
        Logger.error('A function that is attached to a Question failed.', error);
      }
    }
    return this.defaultAnswer;
  }
}
