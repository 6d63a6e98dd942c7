/** Counts the requests that the server is deciding about: the first of two that ends must not let go for the other. */
export class RequestHolds {
  private readonly holders = new Set<symbol>();

  get held(): boolean {
    return this.holders.size > 0;
  }

  /** Gives the function that lets go; calling it again does nothing. */
  hold(): () => void {
    const holder = Symbol();
    this.holders.add(holder);
    return () => void this.holders.delete(holder);
  }
}
