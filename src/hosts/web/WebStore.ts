import type { KeyValueStore } from '#engine/Host';

/**
 * Texts in the browser's own storage, under the game's prefix: other pages of this address keep theirs. Where the
 * browser refuses (private windows, full storage), texts last as long as the page.
 */
export class WebStore implements KeyValueStore {
  private readonly unsaved = new Map<string, string>();

  constructor(
    private readonly prefix: string,
    private readonly complain: (message: string, error: unknown) => void,
  ) {}

  get(key: string): string | undefined {
    return this.unsaved.get(key) ?? this.attempt((storage) => storage.getItem(this.prefix + key)) ?? undefined;
  }

  set(key: string, value: string): void {
    const saved = this.attempt((storage) => {
      storage.setItem(this.prefix + key, value);
      return true;
    });
    if (saved) this.unsaved.delete(key);
    else this.unsaved.set(key, value);
  }

  keeps(key: string): boolean {
    return !this.unsaved.has(key);
  }

  remove(key: string): void {
    this.unsaved.delete(key);
    this.attempt((storage) => storage.removeItem(this.prefix + key));
  }

  clear(): void {
    this.unsaved.clear();
    this.attempt((storage) => {
      for (const key of Object.keys(storage)) if (key.startsWith(this.prefix)) storage.removeItem(key);
    });
  }

  /** Even asking for the storage may throw. */
  private attempt<T>(act: (storage: Storage) => T): T | undefined {
    try {
      return act(localStorage);
    } catch (error) {
      this.complain('The browser did not keep what the game wanted to store', error);
      return undefined;
    }
  }
}
