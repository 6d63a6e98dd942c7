/** Preference keys that tutorials use. */
export const GuidePrefKey = {
  /** Set when the player opens the store. Then no tutorial has to show the way. */
  StoreOpen: 'com.game.guide.store.open',
} as const;
