import type { PackName } from '#config/packNumber';
import type { CollectingNumbers } from '../collecting/numbers';

/** How the balloons are tuned. */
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
    itemCount: 'balloonFrenzyThings',
    pool: 'balloonFrenzyPool',
    seconds: 'balloonFrenzyTime',
  },
};

/** A naughty one, from the first time it is touched until it is caught. */
export const naughty = {
  /** It runs away while so much is in the pool, to a thing of at least this level. */
  escapePool: 'naughtyBalloonEscapePool',
  refugeLevel: 'naughtyBalloonRefuge',
  /** What it pays of its thing's points: caught early, or after it had run away as often as it can; and the most. */
  earlyFactor: 'naughtyBalloonEarly',
  lateFactor: 'naughtyBalloonLate',
  maxPoints: 'naughtyBalloonMost',
} satisfies Readonly<Record<string, PackName>>;

/** Of its points, for a second balloon in the bubble that a merge has made besides. */
export const bubbleShare: PackName = 'balloonBubbleShare';
