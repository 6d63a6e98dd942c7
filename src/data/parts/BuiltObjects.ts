/** Ids of the furniture that the player has built in one room. */
export class BuiltObjects {
  private readonly ids = new Set<string>();

  constructor(ids: Iterable<string> = []) {
    for (const id of ids) this.ids.add(id);
  }

  get all(): string[] {
    return [...this.ids];
  }

  has(objectId: string): boolean {
    return this.ids.has(objectId);
  }

  build(objectId: string): void {
    this.ids.add(objectId);
  }
}
