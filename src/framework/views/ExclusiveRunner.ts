import { Logger } from '../Logger';

/** What a page shows or waits for, one thing at a time: whatever is asked for meanwhile is dropped. */
export class ExclusiveRunner {
  private isRunning = false;

  get isBusy(): boolean {
    return this.isRunning;
  }

  /** Never rejects: what fails is logged, and the page can be used again. */
  async run(show: () => Promise<unknown>): Promise<void> {
    if (this.isRunning) return;
    this.isRunning = true;
    try {
      await show();
    } catch (error) {
      Logger.error('A page could not show something to its end.', error);
    } finally {
      this.isRunning = false;
    }
  }
}
