import type { TextStorage } from '../StoredTexts';

/**
 * Returns the browser's storage. `prefix` keeps the game's keys apart from those of other pages at the same address.
 */
export const createPageStorage = (prefix: string): TextStorage => ({
  read: (key) => localStorage.getItem(prefix + key),
  write: (key, text) => localStorage.setItem(prefix + key, text),
  remove: (key) => localStorage.removeItem(prefix + key),
  keys: () =>
    Object.keys(localStorage)
      .filter((key) => key.startsWith(prefix))
      .map((key) => key.slice(prefix.length)),
});
