import { Logger } from '../host/Logger';

/** Runs one asynchronous function at a time. Calls during that time are ignored. */
export class ExclusiveRunner {
  private isRunning = false;

  get isBusy(): boolean {
    return this.isRunning;
  }

  /**
   * Runs `show`, unless an earlier call is still running. Never rejects. An error is logged, and the next call works
   * again.
   */
  async run(show: () => Promise<unknown>): Promise<void> {
    if (this.isRunning) return;
    this.isRunning = true;
    try {
      await show();
    } catch (error) {
      Logger.error('A function of an ExclusiveRunner failed.', error);
    } finally {
      this.isRunning = false;
    }
  }
}
