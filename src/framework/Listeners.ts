/** Functions by the name of the feature that attached them, called in a fixed order: the order of loading is chance. */
export class Listeners<Fn> {
  private readonly byName = new Map<string, Fn>();
  private sorted: Fn[] | undefined;

  /** Names that `order` does not list come last, in order of attachment. */
  constructor(private readonly order: readonly string[]) {}

  /** A feature that attaches again replaces its own function. */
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
