/** Functions by name. `inOrder` sorts them, because the files that add them can be loaded in any order. */
export class Listeners<Fn> {
  private readonly byName = new Map<string, Fn>();
  private sorted: Fn[] | undefined;

  /**
   * `order` lists names from first to last. Functions with other names come after them, in the order in which they were
   * added.
   */
  constructor(private readonly order: readonly string[]) {}

  /** Replaces an earlier function of the same name. */
  set(name: string, fn: Fn): void {
    this.byName.set(name, fn);
    this.sorted = undefined;
  }

  delete(name: string): void {
    this.byName.delete(name);
    this.sorted = undefined;
  }

  get inOrder(): readonly Fn[] {
    this.sorted ??= [...this.byName].sort(([a], [b]) => this.rank(a) - this.rank(b)).map(([, fn]) => fn);
    return this.sorted;
  }

  private rank(name: string): number {
    const index = this.order.indexOf(name);
    return index < 0 ? this.order.length : index;
  }
}
