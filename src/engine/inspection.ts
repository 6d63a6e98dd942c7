/** Information about the running game for tests, tools and developers. */
export class Inspection {
  private readonly readers = new Map<string, () => unknown>();
  private readonly busyChecks = new Set<() => boolean>();
  private readonly forwardListeners = new Set<(seconds: number) => void | Promise<void>>();

  /** Adds a value to the result of `game.state()`. `read` is called each time. */
  provide(name: string, read: () => unknown): void {
    this.readers.set(name, read);
  }

  /** The game counts as busy while `check` returns true, for example while something is loaded or animated. */
  busyWhile(check: () => boolean): void {
    this.busyChecks.add(check);
  }

  /**
   * Adds a function that is called when a test or tool moves the time forward, for example to move the test server's
   * clock, too.
   */
  onForward(run: (seconds: number) => void | Promise<void>): void {
    this.forwardListeners.add(run);
  }

  state(): Record<string, unknown> {
    return Object.fromEntries([...this.readers].map(([name, read]) => [name, read()]));
  }

  get busy(): boolean {
    return [...this.busyChecks].some((check) => check());
  }

  async forward(seconds: number): Promise<void> {
    for (const run of this.forwardListeners) await run(seconds);
  }
}

export const inspection = new Inspection();
