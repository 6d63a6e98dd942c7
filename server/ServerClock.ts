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

  forward(seconds: number): void {
    if (!(seconds >= 0)) throw new Error(`The clock can only go forward, not by ${seconds} seconds.`);
    this.shift += Math.floor(seconds);
  }
}
