/** Keys for `PrefUtils`, which stores values on the device. */
export const GuidePrefKey = {
  /** True once the store has been opened. Then the tutorial that points at the store does not start. */
  StoreOpen: 'com.game.guide.store.open',
} as const;
