import type { PackName } from '#config/packNumber';

/** The settings of an event with marks, as names. `packNumber()` returns the number for each name. */
export interface CollectingNumbers {
  /** Energy that adds one point to the pool. */
  readonly energyPerPoint: PackName;
  /** The numbers for the chance that a merge brings a mark, in percent. */
  readonly chance: {
    readonly base: PackName;
    /** Number of points in the pool that add 1 %. */
    readonly pointsPerPercent: PackName;
    /** Percent that is added for an item of level 6. */
    readonly levelSix: PackName;
    /** Percent that each level above 6 adds, and each level below 6 subtracts. */
    readonly perLevel: PackName;
    /** Percent that is added if an order needs the next item of the line. */
    readonly neededByOrder: PackName;
  };
  /**
   * Minimum values for a special mark: level of the item, points in the pool, and seconds since a merge last brought a
   * special mark ("pause").
   */
  readonly special: { readonly level: PackName; readonly pool: PackName; readonly pause: PackName };
  readonly frenzy: {
    /** Minimum number of seconds from the login to the first frenzy of an event run. */
    readonly first: PackName;
    /** Minimum number of seconds from the start of a frenzy to the next one. */
    readonly pause: PackName;
    /** A frenzy only begins if the board has more suitable items than this. */
    readonly itemCount: PackName;
    /** Points that the pool needs for a frenzy. */
    readonly pool: PackName;
    /** Duration of a frenzy. */
    readonly seconds: PackName;
  };
}
