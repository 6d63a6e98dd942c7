import { type PackName, packNumber } from '#config/packNumber';

/* Number settings of the event. Chances are in percent, times in seconds. */

const tuned = (name: PackName) => () => packNumber(name);

export const numbers = {
  playLevel: tuned('fireflyLevel'),
  /** Points in `scorePool` at the start of an event run. */
  firstPoints: tuned('fireflyFirstPoints'),
  energyPerPoint: tuned('fireflyEnergy'),
  chance: tuned('fireflyChance'),
  /** Points in `scorePool` that raise the chance by one percent. */
  pointsPerPercent: tuned('fireflyPointsPerPercent'),
  /** Time after the login during which no producer lights up. */
  calm: tuned('fireflyFirstDelay'),
  /** Minimum time between two lit producers. */
  rest: tuned('fireflyPause'),
  lightPool: tuned('fireflyLightPool'),
  /** Chance that the lit producer is one that is nearly empty: it has at most `lowStore` items left. */
  lowChance: tuned('fireflyLowChance'),
  lowStore: tuned('fireflyLowStore'),
  lightTime: tuned('fireflyLightTime'),
  lightMost: tuned('fireflyLightMost'),
} as const;
