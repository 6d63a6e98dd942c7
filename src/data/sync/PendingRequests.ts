/** Counts running requests that may change the save. `isAnyPending` is true until all of them have ended. */
export class PendingRequests {
  private readonly holders = new Set<symbol>();

  get isAnyPending(): boolean {
    return this.holders.size > 0;
  }

  /** Adds a request and returns the function that removes it. Calling that function twice has no effect. */
  begin(): () => void {
    const holder = Symbol();
    this.holders.add(holder);
    return () => void this.holders.delete(holder);
  }
}
