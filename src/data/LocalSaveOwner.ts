import { ports } from '#framework/ports';

/**
 * Knows which page of the browser has written the local save last. So a page that was inactive for hours does not
 * overwrite the progress of another page.
 *
 * It reads the storage directly, because other pages can change it at any time.
 */
export class LocalSaveOwner {
  private readonly pageId = `${ports.clock.now()}-${Math.random()}`;
  private hasWritten = false;

  constructor(private readonly key: string) {}

  /** True if another page has written the save after this one. */
  get isOwnedByOtherPage(): boolean {
    const mark = ports.store.get(this.key);
    return this.hasWritten && mark !== undefined && mark !== this.pageId;
  }

  /** Makes this page the owner again. Call this if the other page is not playing. */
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
      // This error can be ignored: a full storage also rejects the save, and that error is reported.
    }
  }
}
