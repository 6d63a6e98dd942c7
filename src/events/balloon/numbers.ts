import type { CollectingNumbers, Tuning } from '../collecting/numbers';

/** Rows of "packs" that tune the balloons. */
export const numbers: CollectingNumbers = {
  energyPerPoint: ['30216', 4],
  chance: {
    base: ['30211', -30],
    wanted: ['30212', 20],
    pointsPerPercent: ['30213', 4],
    levelSix: ['30214', 30],
    perLevel: ['30215', 4],
  },
  special: { pool: ['30218', 100], pause: ['30219', 600], level: ['30221', 6] },
  frenzy: {
    first: ['30226', 900],
    pause: ['30227', 600],
    things: ['30228', 10],
    pool: ['30229', 180],
    seconds: ['30230', 300],
  },
};

/** A naughty one, from the first time it is touched until it is caught. */
export const naughty = {
  /** It runs away while so much is in the pool, to a thing of at least this level. */
  escapePool: ['30222', 50],
  refugeLevel: ['30234', 5],
  /** What it pays of its thing's points: caught early, or after it had run away as often as it can; and the most. */
  early: ['30223', 2],
  late: ['30224', 2],
  most: ['30225', 100],
} satisfies Readonly<Record<string, Tuning>>;

/** Of its points, for a second balloon in the bubble that a merge has made besides. */
export const bubbleShare: Tuning = ['30305', 0.33];
