import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { UnfinishedLogin } from './UnfinishedLogin';

/** Long, because the player may have to type something in the window. */
const WINDOW_TIMEOUT_MS = 30_000;

/** Runs a login, or another check of the player, that may open a window outside of the game. */
export class WindowLogin<Answer> {
  /** Answer that came after the timeout. The next login uses it. */
  private lateAnswer: Answer | undefined;
  private completedLogins = 0;

  /** Calls `ask`, which opens the window. Rejects with `UnfinishedLogin` after a timeout. */
  async run(ask: () => Promise<Answer>): Promise<Answer> {
    const answer = this.lateAnswer ?? (await this.openWindow(ask));
    this.lateAnswer = undefined;
    this.completedLogins++;
    return answer;
  }

  private openWindow(ask: () => Promise<Answer>): Promise<Answer> {
    const answer = ask();
    return new Promise((resolve, reject) => {
      const stop = ports.clock.after(WINDOW_TIMEOUT_MS, () => reject(new UnfinishedLogin(this.keep(answer))));
      answer.then(resolve, reject).finally(stop);
    });
  }

  /**
   * Stores the answer for the next login, unless the player completes another login first. The result never resolves if
   * the answer is not stored.
   */
  private keep(answer: Promise<Answer>): Promise<void> {
    const { completedLogins } = this;
    return new Promise((complete) => {
      answer.then(
        (late) => {
          if (completedLogins !== this.completedLogins) return;
          this.lateAnswer = late;
          complete();
        },
        (error: unknown) => Logger.info('The login has failed after its timeout.', error),
      );
    });
  }
}
