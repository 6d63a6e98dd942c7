/** Runs a function after changes. Only one run is active at a time. */
export class RepeatedRun {
  private isRunning = false;
  private isRequested = false;

  constructor(private readonly run: () => Promise<unknown>) {}

  /** Starts a run. If one is active, it may have missed the newest change, so another one follows it. */
  async request(): Promise<void> {
    this.isRequested = true;
    if (this.isRunning) return;
    this.isRunning = true;
    try {
      while (this.isRequested) {
        this.isRequested = false;
        await this.run();
      }
    } finally {
      this.isRunning = false;
    }
  }
}
