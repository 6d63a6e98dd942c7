import type { CollectingNumbers } from '../collecting/numbers';

/** Rows of "packs" that tune the butterflies. */
export const numbers: CollectingNumbers = {
  energyPerPoint: ['30118', 4],
  chance: {
    base: ['30113', -30],
    wanted: ['30114', 20],
    pointsPerPercent: ['30115', 4],
    levelSix: ['30116', 30],
    perLevel: ['30117', 4],
  },
  special: { pool: ['30119', 100], pause: ['30120', 600], level: ['30127', 6] },
  frenzy: {
    first: ['30122', 900],
    pause: ['30123', 600],
    things: ['30124', 10],
    pool: ['30125', 180],
    seconds: ['30126', 300],
  },
};
