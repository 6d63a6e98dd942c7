import { type PackName, packNumber } from '#config/packNumber';

/* Number settings of the event. Chances are in percent, times in seconds. */

const numberSetting = (name: PackName) => () => packNumber(name);

export const numbers = {
  playLevel: numberSetting('fireflyLevel'),
  /** Points in `scorePool` at the start of an event run. */
  firstPoints: numberSetting('fireflyFirstPoints'),
  energyPerPoint: numberSetting('fireflyEnergy'),
  chance: numberSetting('fireflyChance'),
  /** Points in `scorePool` that raise the chance by one percent. */
  pointsPerPercent: numberSetting('fireflyPointsPerPercent'),
  /** Time after the login during which no producer lights up. */
  pauseAfterLogin: numberSetting('fireflyFirstDelay'),
  /** Minimum time from the moment when a producer lights up until the next one does. */
  pauseAfterLight: numberSetting('fireflyPause'),
  minLightPool: numberSetting('fireflyLightPool'),
  /** Chance that only nearly empty producers can light up, if there are any. They have 1 to `lowStore` items left. */
  lowChance: numberSetting('fireflyLowChance'),
  lowStore: numberSetting('fireflyLowStore'),
  lightTime: numberSetting('fireflyLightTime'),
  maxLightFireflies: numberSetting('fireflyLightMost'),
} as const;
