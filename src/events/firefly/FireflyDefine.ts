/** State of the match. The save contains these numbers. */
export enum FireflyMatchStatus {
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** The other team has won. The player can still have a reward to claim. */
  FAILED = 3,
  WIN = 4,
  /** This version of the game never sets this value. If a save contains it, the match counts as finished. */
  WIN_UN_GET_FIRST_REWARD = 5,
}

export const FireFlyRule = {
  ActivityTrackName: '萤火之森',
  FireflyRulePrefKey: 'FireflyRulePrefKey',
} as const;

/**
 * Item id of a lantern, no matter how many fireflies are in it. `LANTERN_LINE_ID` and `LAMP_LINE_ID` are the ids of the
 * item lines.
 */
export const LANTERN_ITEM_ID = '10280';
export const LANTERN_LINE_ID = '20050';
export const LAMP_LINE_ID = '20049';
