import type { PackName } from '#config/packNumber';
import type { CollectingNumbers } from '../collecting/numbers';

/** Names of the settings of the balloon event, for `packNumber()`. */
export const numbers: CollectingNumbers = {
  energyPerPoint: 'balloonEnergy',
  chance: {
    base: 'balloonChance',
    neededByOrder: 'balloonForOrder',
    pointsPerPercent: 'balloonPointsPerPercent',
    levelSix: 'balloonLevelSix',
    perLevel: 'balloonPerLevel',
  },
  special: { pool: 'naughtyBalloonPool', pause: 'naughtyBalloonPause', level: 'naughtyBalloonLevel' },
  frenzy: {
    first: 'balloonFrenzyFirst',
    pause: 'balloonFrenzyPause',
    itemCount: 'balloonFrenzyItems',
    pool: 'balloonFrenzyPool',
    seconds: 'balloonFrenzyTime',
  },
};

/** Names of the settings of naughty balloons, for `packNumber()`. */
export const naughty = {
  /** Points that the pool must have, so that the balloon can escape. */
  escapePool: 'naughtyBalloonEscapePool',
  /** Lowest level of the item to which the balloon can escape. */
  refugeLevel: 'naughtyBalloonRefugeLevel',
  /** The points of the item are multiplied by this if balloons have escaped less than twice since the last catch. */
  earlyFactor: 'naughtyBalloonEarlyFactor',
  /** The points of the item are multiplied by this if balloons have escaped twice since the last catch. */
  lateFactor: 'naughtyBalloonLateFactor',
  /** The most points that one naughty balloon can give. */
  maxPoints: 'naughtyBalloonMaxPoints',
} satisfies Readonly<Record<string, PackName>>;

/**
 * Points that the pool loses for the balloon in a bubble, as a share of the points of the merged item's balloon. If the
 * share is 1 or more, the balloon in the bubble costs nothing.
 */
export const bubbleShare: PackName = 'balloonBubblePriceShare';
