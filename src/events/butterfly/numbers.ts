import type { CollectingNumbers } from '../collecting/numbers';

/** Names of the settings of the butterfly event, for `packNumber()`. */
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
