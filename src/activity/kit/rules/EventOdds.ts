/** A random draw with the chances of its results. The sum of the chances can be any number. */
export interface Draw {
  readonly name: string;
  readonly results: readonly (readonly [result: string, chance: number])[];
}

/** A section of the user agreement: sentences, and the odds of draws. */
export interface OddsSection {
  readonly title: string;
  readonly lines: readonly (string | Draw)[];
}

/**
 * Describes the random rewards of a live event. "odds.ts" in the event's folder exports a function `odds` of this type,
 * and the content build writes its result into the user agreement. `contentsOf` describes a reward bundle.
 */
export type EventOdds = (contentsOf: (bundle: string) => string) => OddsSection;
