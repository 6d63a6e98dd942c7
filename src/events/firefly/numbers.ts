import { type PackName, packNumber } from '#config/packNumber';

/* What designers tune; chances in percent, times in seconds. */

const tuned = (name: PackName) => () => packNumber(name);

export const numbers = {
  playLevel: tuned('fireflyLevel'),
  /** Points that lie in the pool from the start. */
  firstPoints: tuned('fireflyFirstPoints'),
  energyPerPoint: tuned('fireflyEnergy'),
  chance: tuned('fireflyChance'),
  /** Points in the pool for one percent more. */
  pointsPerPercent: tuned('fireflyPointsPerPercent'),
  /** No producer lights up so soon after the game has begun. */
  calm: tuned('fireflyFirstDelay'),
  /** From one start to the next. */
  rest: tuned('fireflyPause'),
  lightPool: tuned('fireflyLightPool'),
  /** How often the light goes to a producer that is nearly empty, and what counts as that. */
  lowChance: tuned('fireflyLowChance'),
  lowStore: tuned('fireflyLowStore'),
  lightTime: tuned('fireflyLightTime'),
  lightMost: tuned('fireflyLightMost'),
} as const;
