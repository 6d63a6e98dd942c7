import type { PackName } from '#config/packNumber';

/** How an event spends what its players' energy has filled its pool with. */
export interface CollectingNumbers {
  /** Energy for a point of the pool. */
  readonly energyPerPoint: PackName;
  /** In percent, that a merge brings a mark. */
  readonly chance: {
    readonly base: PackName;
    /** So many points of the pool are one more. */
    readonly pointsPerPercent: PackName;
    /** For a thing of level 6; and more or less for each level above or below. */
    readonly levelSix: PackName;
    readonly perLevel: PackName;
    /** More when an order waits for what comes next in the line. */
    readonly neededByOrder: PackName;
  };
  /** The special kind comes from this level of a thing on, with so much in the pool, so many seconds after the last one. */
  readonly special: { readonly level: PackName; readonly pool: PackName; readonly pause: PackName };
  readonly frenzy: {
    /** Seconds since the login until the first one of a run, and from one to the next. */
    readonly first: PackName;
    readonly pause: PackName;
    /** It needs more things than this, and so much in the pool. */
    readonly itemCount: PackName;
    readonly pool: PackName;
    readonly seconds: PackName;
  };
}
