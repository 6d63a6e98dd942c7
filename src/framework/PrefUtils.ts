import { Logger } from './Logger';
import { ports } from './ports';

/** The game's small settings on this device: texts, whole numbers and switches, kept across runs. */
export class PrefUtils {
  /** What was read or written in this run. */
  static readonly prefCache = new Map<string, string>();

  static setString(key: string, value: string): void {
    PrefUtils.setData(key, value);
  }

  static getString(key: string, fallback = ''): string {
    return PrefUtils.getData(key, fallback) ?? fallback;
  }

  static setObject(key: string, value: object): void {
    PrefUtils.setString(key, JSON.stringify(value));
  }

  /** Empty when nothing was stored, or only half of it on a full device. */
  static getObject<T extends object>(key: string): Partial<T> {
    try {
      const value: unknown = JSON.parse(PrefUtils.getString(key) || '{}');
      if (typeof value === 'object' && value) return value;
    } catch (error) {
      Logger.warn(`What this device knows as "${key}" cannot be read.`, error);
    }
    return {};
  }

  static setInt(key: string, value: number | undefined): void {
    PrefUtils.setData(key, String(value || 0));
  }

  /** Not a number when the stored text does not begin with one. */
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
    // First the cache: a full storage must not undo what the player has just chosen.
    PrefUtils.prefCache.set(key, text);
    ports.store.set(key, text);
  }

  /** An empty text counts as missing. */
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

  /** Everything of this game on this device, the player's save included. */
  static clearAll(): void {
    PrefUtils.prefCache.clear();
    ports.store.clear();
  }
}
