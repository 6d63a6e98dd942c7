import type { Drawer } from '../../KeptTexts';
import type { Machine } from './Machine';

/** The runtime's storage, which belongs to this game alone. */
export const runtimeDrawer = (machine: Machine): Drawer => ({
  // Missing keys answer with an empty text.
  read: (key) => machine.getStorageSync(key) || undefined,
  write: (key, text) => machine.setStorageSync(key, text),
  remove: (key) => machine.removeStorageSync(key),
  keys: () => machine.getStorageInfoSync().keys,
});
