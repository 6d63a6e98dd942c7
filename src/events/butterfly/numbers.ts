import type { CollectingNumbers } from '../collecting/numbers';

/** How the butterflies are tuned. */
export const numbers: CollectingNumbers = {
  energyPerPoint: 'butterflyEnergy',
  chance: {
    base: 'butterflyChance',
    neededByOrder: 'butterflyForOrder',
    pointsPerPercent: 'butterflyPointsPerPercent',
    levelSix: 'butterflyLevelSix',
    perLevel: 'butterflyPerLevel',
  },
  special: { pool: 'colouredButterflyPool', pause: 'colouredButterflyPause', level: 'colouredButterflyLevel' },
  frenzy: {
    first: 'butterflyFrenzyFirst',
    pause: 'butterflyFrenzyPause',
    itemCount: 'butterflyFrenzyThings',
    pool: 'butterflyFrenzyPool',
    seconds: 'butterflyFrenzyTime',
  },
};
