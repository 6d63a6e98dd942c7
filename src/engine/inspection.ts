/**
 * What people, tests and tools can learn of a running game: each feature adds what it knows of itself. Nothing here
 * changes the game, and a finished build offers it to nobody.
 */
export class Inspection {
  private readonly readers = new Map<string, () => unknown>();
  private readonly busyChecks = new Set<() => boolean>();
  private readonly forwardListeners = new Set<(seconds: number) => void | Promise<void>>();

  /** Adds one value to `game.state()`, read anew each time. */
  provide(name: string, read: () => unknown): void {
    this.readers.set(name, read);
  }

  /** While one of these answers true, the game is not idle: something loads, opens or flies. */
  busyWhile(check: () => boolean): void {
    this.busyChecks.add(check);
  }

  /** Runs when the game's time is moved forward by hand: the save, the server and others follow. */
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
