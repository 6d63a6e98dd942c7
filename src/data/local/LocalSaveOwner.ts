import { ports } from '#framework/host/ports';

/**
 * Knows which browser tab has written the local save last. So a tab that was inactive for hours does not overwrite the
 * progress of another tab.
 *
 * Reads the storage directly, because other tabs can change it at any time.
 */
export class LocalSaveOwner {
  private readonly pageId = `${ports.clock.now()}-${Math.random()}`;
  private hasWritten = false;

  constructor(private readonly key: string) {}

  /** True if another browser tab has written the local save after this tab. */
  get isOwnedByOtherPage(): boolean {
    const mark = ports.store.get(this.key);
    return this.hasWritten && mark !== undefined && mark !== this.pageId;
  }

  /** Makes this browser tab the owner again. Call this if the other tab is not playing. */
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
