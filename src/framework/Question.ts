import { Listeners } from './Listeners';
import { Logger } from './Logger';

/** A question that a lower floor asks the features above; the first that says more than the neutral answer counts. */
export class Question<Args extends readonly unknown[], Answer> {
  private readonly answerers: Listeners<(...args: Args) => Answer | undefined>;

  constructor(
    private readonly neutral: Answer,
    order: readonly string[] = [],
  ) {
    this.answerers = new Listeners(order);
  }

  attach(name: string, answerer: (...args: Args) => Answer | undefined): void {
    this.answerers.set(name, answerer);
  }

  detach(name: string): void {
    this.answerers.delete(name);
  }

  ask(...args: Args): Answer {
    for (const answerer of this.answerers.inOrder) {
      try {
        const answer = answerer(...args);
        if (answer !== undefined && answer !== this.neutral) return answer;
      } catch (error) {
        Logger.error('A feature failed to answer a question of the game.', error);
      }
    }
    return this.neutral;
  }
}
