/** The objects built in a room; rooms of the save and of events keep them the same way, as bare ids. */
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
