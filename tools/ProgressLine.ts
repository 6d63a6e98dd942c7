const LOG_INTERVAL_MS = 10_000;

/**
 * Shows the progress of a long task. In a terminal it updates one line. In a log it adds at most one line every ten
 * seconds.
 */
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
