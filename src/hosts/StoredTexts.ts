import type { KeyValueStore } from '#engine/Host';

/** A storage for texts, such as the browser's `localStorage`. Each call may throw. */
export interface TextStorage {
  /** Returns the stored text, or null or undefined if there is none. */
  read(key: string): unknown;
  write(key: string, text: string): void;
  remove(key: string): void;
  /** Returns the keys that belong to this game. */
  keys(): readonly string[];
  /**
   * Called before all other methods. Returns the latest writes and removals that the storage has lost. `text` is undefined
   * for a removal.
   */
  open?(): readonly { readonly key: string; readonly text: string | undefined }[];
  /** True if the device has refused the text of this key after `write` had accepted it. */
  isRefused?(key: string): boolean;
}

/** Stores texts on the device. A text that the device refuses (private window, full storage) is only kept in memory. */
export class StoredTexts implements KeyValueStore {
  private readonly unsaved = new Map<string, string>();

  constructor(
    private readonly storage: TextStorage,
    private readonly logWarning: (message: string, error: unknown) => void,
  ) {
    for (const { key, text } of this.attempt(() => storage.open?.()) ?? []) {
      if (text === undefined) this.remove(key);
      else this.set(key, text);
    }
  }

  get(key: string): string | undefined {
    const text = this.unsaved.get(key) ?? this.attempt(() => this.storage.read(key));
    return typeof text === 'string' ? text : undefined;
  }

  set(key: string, value: string): void {
    const wasRefused = this.unsaved.has(key);
    this.save(key, value);
    // The device has space again, so it can probably also store the other texts.
    if (wasRefused && !this.unsaved.has(key)) for (const [other, text] of this.unsaved) this.save(other, text);
  }

  hasStored(key: string): boolean {
    return !this.unsaved.has(key) && !this.storage.isRefused?.(key);
  }

  remove(key: string): void {
    this.unsaved.delete(key);
    this.attempt(() => this.storage.remove(key));
  }

  clear(): void {
    const stored = this.attempt(() => this.storage.keys()) ?? [];
    for (const key of [...this.unsaved.keys(), ...stored]) this.remove(key);
  }

  private save(key: string, text: string): void {
    const isSaved = this.attempt(() => {
      this.storage.write(key, text);
      return true;
    });
    if (isSaved) this.unsaved.delete(key);
    else this.unsaved.set(key, text);
  }

  /** Calls `act`. If it throws, logs a warning and returns undefined. */
  private attempt<T>(act: () => T): T | undefined {
    try {
      return act();
    } catch (error) {
      this.logWarning('A text could not be stored on the device.', error);
      return undefined;
    }
  }
}
