import type { KeyValueStore } from '#engine/Host';

/** Where a machine keeps texts; each call may throw. */
export interface Drawer {
  /** Nothing, or an empty text, when there is none. */
  read(key: string): unknown;
  write(key: string, text: string): void;
  remove(key: string): void;
  /** The game's own. */
  keys(): readonly string[];
}

/** What the machine refuses to keep (private windows, full storage) lasts as long as this run. */
export class KeptTexts implements KeyValueStore {
  private readonly unsaved = new Map<string, string>();

  constructor(
    private readonly drawer: Drawer,
    private readonly complain: (message: string, error: unknown) => void,
  ) {}

  get(key: string): string | undefined {
    const kept = this.unsaved.get(key) ?? this.attempt(() => this.drawer.read(key));
    return typeof kept === 'string' ? kept : undefined;
  }

  set(key: string, value: string): void {
    const isSaved = this.attempt(() => {
      this.drawer.write(key, value);
      return true;
    });
    if (isSaved) this.unsaved.delete(key);
    else this.unsaved.set(key, value);
  }

  keeps(key: string): boolean {
    return !this.unsaved.has(key);
  }

  remove(key: string): void {
    this.unsaved.delete(key);
    this.attempt(() => this.drawer.remove(key));
  }

  clear(): void {
    this.unsaved.clear();
    this.attempt(() => {
      for (const key of this.drawer.keys()) this.drawer.remove(key);
    });
  }

  /** Even asking for the storage may throw. */
  private attempt<T>(act: () => T): T | undefined {
    try {
      return act();
    } catch (error) {
      this.complain('The machine did not keep what the game wanted to store', error);
      return undefined;
    }
  }
}
