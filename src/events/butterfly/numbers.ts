import type { CollectingNumbers } from '../collecting/numbers';

/** Names of the numbers that tune the butterfly event. `packNumber()` returns their values. */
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
    itemCount: 'butterflyFrenzyItems',
    pool: 'butterflyFrenzyPool',
    seconds: 'butterflyFrenzyTime',
  },
};
