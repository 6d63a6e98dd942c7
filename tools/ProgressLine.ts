/** Milliseconds between two lines of a log. */
const CALM = 10_000;

/** Tells how far something is that takes minutes: one line that counts on, or now and then one more in a log. */
export class CountingLine {
  private told = Number.NEGATIVE_INFINITY;

  constructor(private readonly out: Pick<NodeJS.WriteStream, 'isTTY' | 'write'> = process.stdout) {}

  show(words: string): void {
    const now = performance.now();
    if (this.out.isTTY) this.out.write(`\r${words}\x1b[K`);
    else if (now - this.told >= CALM) this.out.write(`${words}\n`);
    else return;
    this.told = now;
  }

  end(): void {
    if (this.out.isTTY) this.out.write('\n');
  }
}
