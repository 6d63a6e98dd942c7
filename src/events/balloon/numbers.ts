import type { PackName } from '#config/packNumber';
import type { CollectingNumbers } from '../collecting/numbers';

/** Names of the numbers that tune the balloon event. `packNumber()` returns their values. */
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

/** Names of the numbers that tune naughty balloons. `packNumber()` returns their values. */
export const naughtyNumbers = {
  /** Minimum number of points in `BalloonController.pool` for an escape. */
  escapePool: 'naughtyBalloonEscapePool',
  /** Lowest level of the item to which the balloon can escape. */
  refugeLevel: 'naughtyBalloonRefugeLevel',
  /** Factor for the points of a caught balloon, if there were fewer than two escapes since the last catch. */
  earlyFactor: 'naughtyBalloonEarlyFactor',
  /** Factor for the points of a caught balloon, if there were two escapes since the last catch. */
  lateFactor: 'naughtyBalloonLateFactor',
  /** The most points that one naughty balloon can give. */
  maxPoints: 'naughtyBalloonMaxPoints',
} satisfies Readonly<Record<string, PackName>>;

/**
 * A merge can bring a balloon and also a second one in a bubble. The second balloon costs the event's pool this share
 * of the first balloon's points, or nothing if the share is 1 or more.
 */
export const bubbleShare: PackName = 'balloonBubblePriceShare';
