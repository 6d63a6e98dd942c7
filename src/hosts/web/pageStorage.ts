import type { TextStorage } from '../KeptTexts';

/** The browser's own storage, under the game's prefix: other pages of this address keep theirs. */
export const createPageStorage = (prefix: string): TextStorage => ({
  read: (key) => localStorage.getItem(prefix + key),
  write: (key, text) => localStorage.setItem(prefix + key, text),
  remove: (key) => localStorage.removeItem(prefix + key),
  keys: () =>
    Object.keys(localStorage)
      .filter((key) => key.startsWith(prefix))
      .map((key) => key.slice(prefix.length)),
});
