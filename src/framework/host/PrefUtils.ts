import { Logger } from './Logger';
import { ports } from './ports';

/** Texts that are stored on the device by key, such as settings and the local save. */
export class PrefUtils {
  static readonly prefCache = new Map<string, string>();
  /** Keys whose values stay after a logout, because they concern all players of this device. */
  static readonly deviceKeys = new Set<string>();

  static setString(key: string, value: string): void {
    PrefUtils.setData(key, value);
  }

  static getString(key: string, fallback = ''): string {
    return PrefUtils.getData(key, fallback) ?? fallback;
  }

  static setObject(key: string, value: object): void {
    PrefUtils.setString(key, JSON.stringify(value));
  }

  /** Returns an empty object if nothing is stored or the text is damaged. */
  static getObject<T extends object>(key: string): Partial<T> {
    try {
      const value: unknown = JSON.parse(PrefUtils.getString(key) || '{}');
      if (typeof value === 'object' && value) return value;
    } catch (error) {
      Logger.warn(`The stored value of "${key}" is damaged.`, error);
    }
    return {};
  }

  static setInt(key: string, value: number | undefined): void {
    PrefUtils.setData(key, String(value || 0));
  }

  /** Returns a stored whole number. Returns NaN if the stored text does not start with a number. */
  static getInt(key: string, fallback = 0): number {
    return Number.parseInt(PrefUtils.getData(key, String(fallback)) ?? '', 10);
  }

  static setBool(key: string, value: boolean | undefined): void {
    PrefUtils.setData(key, value ? '1' : '0');
  }

  static getBool(key: string, fallback = false): boolean {
    return PrefUtils.getInt(key, fallback ? 1 : 0) > 0;
  }

  static setData(key: string, text: string): void {
    // Changes the cache first, because `ports.store.set` may throw.
    PrefUtils.prefCache.set(key, text);
    ports.store.set(key, text);
  }

  /** Returns the stored text. If it is missing or empty, returns `fallback` instead, if there is one. */
  static getData(key: string, fallback?: string): string | undefined {
    let text = PrefUtils.prefCache.get(key);
    if (text === undefined) {
      text = ports.store.get(key);
      if (text !== undefined) PrefUtils.prefCache.set(key, text);
    }
    return text || fallback || text;
  }

  static clearData(key: string): void {
    PrefUtils.prefCache.delete(key);
    ports.store.remove(key);
  }

  /** Deletes everything in `ports.store`, including the player's local save, except the values of `keptKeys`. */
  static clearAll(keptKeys: Iterable<string> = []): void {
    const kept = [...keptKeys].map((key) => [key, PrefUtils.getString(key)] as const);
    PrefUtils.prefCache.clear();
    ports.store.clear();
    for (const [key, text] of kept) if (text) PrefUtils.setString(key, text);
  }
}
