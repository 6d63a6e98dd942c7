/** As the save stores it. */
export enum FireflyMatchStatus {
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** The other team was first; what it brings all the same is not claimed yet. */
  FAILED = 3,
  WIN = 4,
  /** Of older games; it counts as finished. */
  WIN_UN_GET_FIRST_REWARD = 5,
}

export const FireFlyRule = {
  ActivityTrackName: '萤火之森',
  FireflyRulePrefKey: 'FireflyRulePrefKey',
} as const;

/** An empty lantern, and the lines of the lanterns and of the lamps that they become. */
export const LANTERN = '10280';
export const LANTERNS = '20050';
export const LAMPS = '20049';
