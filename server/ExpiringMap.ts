/** A map whose entries expire `seconds` after they were last set. */
export class ExpiringMap<Value> {
  private readonly entries = new Map<string, { readonly value: Value; readonly end: number }>();

  constructor(
    private readonly seconds: number,
    private readonly now: () => number,
  ) {}

  get(key: string): Value | undefined {
    this.removeExpired();
    return this.entries.get(key)?.value;
  }

  set(key: string, value: Value): void {
    // Moves the key to the end, because `removeExpired` expects the oldest entries first.
    this.entries.delete(key);
    this.entries.set(key, { value, end: this.now() + this.seconds });
  }

  /** Removes expired entries. They come first in the map. */
  private removeExpired(): void {
    const now = this.now();
    for (const [key, { end }] of this.entries) {
      if (end > now) return;
      this.entries.delete(key);
    }
  }
}
