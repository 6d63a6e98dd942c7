import { Logger } from './Logger';

/** Does one thing after another. What fails is logged, and takes nobody behind it his turn. */
export class AsyncQueue {
  private last: Promise<unknown> = Promise.resolve();

  /** `what` is the name of such a turn in the log. */
  constructor(private readonly what: string) {}

  /** Ends with this turn, in every case; one that failed gives nothing. */
  enqueue<T>(run: () => T | Promise<T>): Promise<T | undefined> {
    const turn = this.last.then(run).catch((error: unknown): undefined => {
      Logger.error(`${this.what} failed.`, error);
    });
    this.last = turn;
    return turn;
  }
}
