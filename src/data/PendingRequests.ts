/** Counts the requests that the server is deciding about: the first of two that ends must not let go for the other. */
export class PendingRequests {
  private readonly holders = new Set<symbol>();

  get isAnyPending(): boolean {
    return this.holders.size > 0;
  }

  /** Gives the function that lets go; calling it again does nothing. */
  begin(): () => void {
    const holder = Symbol();
    this.holders.add(holder);
    return () => void this.holders.delete(holder);
  }
}
