import { withTimeout } from '#framework/async/withTimeout';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { UnfinishedLogin } from '#platform/login/UnfinishedLogin';

const SILENT_TIMEOUT_MS = 15_000;
/** Timeout for logins that may open a window. Longer, because the player may have to type something there. */
const WINDOW_TIMEOUT_MS = 30_000;

export const limitSilentLogin = <Answer>(answer: Promise<Answer>): Promise<Answer> =>
  withTimeout(answer, SILENT_TIMEOUT_MS, 'The runtime did not answer the login in time.');

/** Logs in with a runtime that may open a window. */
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
