import type { CollectingNumbers } from '../collecting/numbers';

/** The numbers that tune the butterfly event, as names for `packNumber()`. */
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
