/** The server's time, which drives every game clock: whole seconds that can be moved forward but never run back. */
export class ServerClock {
  private last = 0;

  constructor(
    /** Milliseconds. */
    private readonly source: () => number = Date.now,
    /** Seconds that a person has moved it forward by. */
    private shift = 0,
  ) {}

  get shifted(): number {
    return this.shift;
  }

  now(): number {
    this.last = Math.max(this.last, Math.floor(this.source() / 1000) + this.shift);
    return this.last;
  }

  /**
   * Somebody has seen this time already: after a restart with a machine whose clock has gone back, time stands still until
   * then, or weeks that are over would begin once more. Gives the seconds of that.
   */
  goOnFrom(time: number): number {
    const wait = time - this.now();
    this.last = Math.max(this.last, time);
    return Math.max(0, wait);
  }

  forward(seconds: number): void {
    if (!(seconds >= 0)) throw new Error(`The clock can only go forward, not by ${seconds} seconds.`);
    this.shift += Math.floor(seconds);
  }
}
