import { packNumber } from '#config/packNumber';

/** A row of "packs", and what it says as long as it is missing. */
export type Tuning = readonly [id: string, usual: number];

export const tuned = ([id, usual]: Tuning): number => packNumber(id, usual);

/** How an event spends what its players' energy has filled its pool with. */
export interface CollectingNumbers {
  /** Energy for a point of the pool. */
  readonly energyPerPoint: Tuning;
  /** In percent, that a merge brings a mark. */
  readonly chance: {
    readonly base: Tuning;
    /** So many points of the pool are one more. */
    readonly pointsPerPercent: Tuning;
    /** For a thing of level 6; and more or less for each level above or below. */
    readonly levelSix: Tuning;
    readonly perLevel: Tuning;
    /** More when an order waits for what comes next in the line. */
    readonly wanted: Tuning;
  };
  /** The special kind comes from this level of a thing on, with so much in the pool, so many seconds after the last one. */
  readonly special: { readonly level: Tuning; readonly pool: Tuning; readonly pause: Tuning };
  readonly frenzy: {
    /** Seconds since the login until the first one of a run, and from one to the next. */
    readonly first: Tuning;
    readonly pause: Tuning;
    /** It needs more things than this, and so much in the pool. */
    readonly things: Tuning;
    readonly pool: Tuning;
    readonly seconds: Tuning;
  };
}
