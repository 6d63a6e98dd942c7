import { Logger } from '../host/Logger';

/** Runs async functions one after another. If one fails, its error is logged and the next one runs. */
export class AsyncQueue {
  private last: Promise<unknown> = Promise.resolve();

  /** `taskName` is part of the error log. */
  constructor(private readonly taskName: string) {}

  /** Resolves with the result of `run`, or with undefined if it has failed. Never rejects. */
  enqueue<T>(run: () => T | Promise<T>): Promise<T | undefined> {
    const result = this.last.then(run).catch((error: unknown): undefined => {
      Logger.error(`${this.taskName} failed.`, error);
    });
    this.last = result;
    return result;
  }
}
