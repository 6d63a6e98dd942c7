import { ports } from '#framework/ports';

/**
 * Tells which page of a browser has written the save last. A tab that slept must not lay its old save over what another
 * one has played since. Read from the storage itself, since another page changes it.
 */
export class LocalSaveOwner {
  private readonly pageId = `${ports.clock.now()}-${Math.random()}`;
  private hasWritten = false;

  constructor(private readonly key: string) {}

  /** Another page has taken over since this one wrote. */
  get isOwnedByOtherPage(): boolean {
    const mark = ports.store.get(this.key);
    return this.hasWritten && mark !== undefined && mark !== this.pageId;
  }

  /** The other page turns out not to play. */
  reclaim(): void {
    this.hasWritten = false;
    this.claim();
  }

  claim(): void {
    if (this.hasWritten) return;
    try {
      ports.store.set(this.key, this.pageId);
      this.hasWritten = true;
    } catch {
      // A storage that takes no mark takes no save either, and that is told.
    }
  }
}
