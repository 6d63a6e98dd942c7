import type { TextStorage } from '#hosts/StoredTexts';
import type { Machine } from './Machine';

/** Returns the runtime's storage. Its keys need no prefix, because it belongs to this game alone. */
export const createRuntimeStorage = (machine: Machine): TextStorage => ({
  // Some runtimes return an empty text for missing keys.
  read: (key) => machine.getStorageSync(key) || undefined,
  write: (key, text) => machine.setStorageSync(key, text),
  remove: (key) => machine.removeStorageSync(key),
  keys: () => machine.getStorageInfoSync().keys,
});
