/** What this device remembers for guides. */
export const GuidePrefKey = {
  /** The store sets it when it opens: nobody needs to be shown the way any more. */
  StoreOpen: 'com.game.guide.store.open',
} as const;
