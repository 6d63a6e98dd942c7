/** Remembers things for some seconds, by key. */
export class Recent<Value> {
  private readonly entries = new Map<string, { readonly value: Value; readonly end: number }>();

  constructor(
    private readonly seconds: number,
    private readonly now: () => number,
  ) {}

  get(key: string): Value | undefined {
    this.forget();
    return this.entries.get(key)?.value;
  }

  set(key: string, value: Value): void {
    // What is set again stands behind all others.
    this.entries.delete(key);
    this.entries.set(key, { value, end: this.now() + this.seconds });
  }

  /** The oldest stand first. */
  private forget(): void {
    const now = this.now();
    for (const [key, { end }] of this.entries) {
      if (end > now) return;
      this.entries.delete(key);
    }
  }
}
