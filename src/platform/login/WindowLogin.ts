import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { UnfinishedLogin } from './UnfinishedLogin';

/** Long, because the player may have to type something in the window. */
const WINDOW_TIMEOUT_MS = 30_000;

/** Runs a login, or another check of the player, that may open a window outside of the game. */
export class WindowLogin<Answer> {
  /** Answer that came after the timeout. The next login uses it. */
  private lateAnswer: Answer | undefined;

  /** Calls `ask`, which opens the window. Rejects with `UnfinishedLogin` after a timeout. */
  async run(ask: () => Promise<Answer>): Promise<Answer> {
    const { lateAnswer } = this;
    this.lateAnswer = undefined;
    if (lateAnswer) return lateAnswer;
    const answer = ask();
    return new Promise((resolve, reject) => {
      const stop = ports.clock.after(WINDOW_TIMEOUT_MS, () => reject(new UnfinishedLogin(this.keep(answer))));
      answer.then(resolve, reject).finally(stop);
    });
  }

  /** Stores the answer for the next login. The result never resolves if the login fails. */
  private keep(answer: Promise<Answer>): Promise<void> {
    return new Promise((complete) => {
      answer.then(
        (late) => {
          this.lateAnswer = late;
          complete();
        },
        (error: unknown) => Logger.info('The login has failed after its timeout.', error),
      );
    });
  }
}
