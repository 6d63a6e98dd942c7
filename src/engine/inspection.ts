/**
 * What people, tests and tools can learn of a running game: each feature adds what it knows of itself. Nothing here
 * changes the game, and a finished build offers it to nobody.
 */
export class Inspection {
  private readonly facts = new Map<string, () => unknown>();
  private readonly work = new Set<() => boolean>();
  private readonly clocks = new Set<(seconds: number) => void | Promise<void>>();

  /** Adds one value to `game.state()`, read anew each time. */
  provide(name: string, read: () => unknown): void {
    this.facts.set(name, read);
  }

  /** While one of these answers true, the game is not idle: something loads, opens or flies. */
  busyWhile(check: () => boolean): void {
    this.work.add(check);
  }

  /** Runs when the game's time is moved forward by hand: the save, the server and others follow. */
  onForward(run: (seconds: number) => void | Promise<void>): void {
    this.clocks.add(run);
  }

  state(): Record<string, unknown> {
    return Object.fromEntries([...this.facts].map(([name, read]) => [name, read()]));
  }

  get busy(): boolean {
    return [...this.work].some((check) => check());
  }

  async forward(seconds: number): Promise<void> {
    for (const run of this.clocks) await run(seconds);
  }
}

export const inspection = new Inspection();
