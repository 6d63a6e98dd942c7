/** The server's time in whole seconds, which all games use. It can be moved forward and never goes back. */
export class ServerClock {
  private last = 0;

  constructor(
    /** Returns the Unix time in milliseconds. */
    private readonly source: () => number = Date.now,
    /** Seconds by which the clock was moved forward by hand. */
    private shift = 0,
  ) {}

  get forwardedSeconds(): number {
    return this.shift;
  }

  now(): number {
    this.last = Math.max(this.last, Math.floor(this.source() / 1000) + this.shift);
    return this.last;
  }

  /**
   * Prevents that the time goes back after a restart, if the machine's clock was set back. Otherwise event runs would
   * start again.
   * `time` is the last time that players have seen. Returns the seconds for which the clock now stands still.
   */
  holdUntil(time: number): number {
    const wait = time - this.now();
    this.last = Math.max(this.last, time);
    return Math.max(0, wait);
  }

  forward(seconds: number): void {
    if (!(seconds >= 0)) throw new Error(`The clock can only go forward, not by ${seconds} seconds.`);
    this.shift += Math.floor(seconds);
  }
}
