/** Milliseconds between two lines of a log. */
const LOG_INTERVAL_MS = 10_000;

/** Tells how far something is that takes minutes: one line that counts on, or now and then one more in a log. */
export class ProgressLine {
  private lastWritten = Number.NEGATIVE_INFINITY;

  constructor(private readonly out: Pick<NodeJS.WriteStream, 'isTTY' | 'write'> = process.stdout) {}

  show(text: string): void {
    const now = performance.now();
    if (this.out.isTTY) this.out.write(`\r${text}\x1b[K`);
    else if (now - this.lastWritten >= LOG_INTERVAL_MS) this.out.write(`${text}\n`);
    else return;
    this.lastWritten = now;
  }

  end(): void {
    if (this.out.isTTY) this.out.write('\n');
  }
}
