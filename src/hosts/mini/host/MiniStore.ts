/*
 * Guards each call to the runtime's synchronous storage, so that an error is reported through
 * `complain` and does not reach the game. A refused write is kept in a map in memory. Reads look
 * there first, so the refused but newer text hides an older one that may still be in storage.
 */
import type { KeyValueStore } from '#engine/Host';
import type { Machine } from './Machine';

/** Texts in the runtime's storage, which belongs to this game alone. What it refuses lasts as long as this run. */
export class MiniStore implements KeyValueStore {
  private readonly unsaved = new Map<string, string>();

  constructor(
    private readonly machine: Machine,
    private readonly complain: (message: string, error: unknown) => void,
  ) {}

  get(key: string): string | undefined {
    const kept = this.unsaved.get(key) ?? this.attempt(() => this.machine.getStorageSync(key));
    // Missing keys answer with an empty text.
    return typeof kept === 'string' && kept !== '' ? kept : undefined;
  }

  set(key: string, value: string): void {
    const isSaved = this.attempt(() => {
      this.machine.setStorageSync(key, value);
      return true;
    });
    // After a successful write the copy in memory must go, or `get` would go on returning the
    // older text.
    if (isSaved) this.unsaved.delete(key);
    else this.unsaved.set(key, value);
  }

  keeps(key: string): boolean {
    return !this.unsaved.has(key);
  }

  remove(key: string): void {
    this.unsaved.delete(key);
    this.attempt(() => this.machine.removeStorageSync(key));
  }

  clear(): void {
    this.unsaved.clear();
    // If the keys cannot be listed, only the copies in memory are cleared.
    for (const key of this.attempt(() => this.machine.getStorageInfoSync().keys) ?? []) this.remove(key);
  }

  private attempt<T>(act: () => T): T | undefined {
    try {
      return act();
    } catch (error) {
      this.complain('The runtime did not keep what the game wanted to store', error);
      return undefined;
    }
  }
}
