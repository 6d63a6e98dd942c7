import { packNumber } from '#config/packNumber';

/* What designers tune; chances in percent, times in seconds. */

const tuned = (id: string, usual: number) => () => packNumber(id, usual);

export const numbers = {
  playLevel: tuned('30238', 10),
  /** Points that lie in the pool from the start. */
  firstPoints: tuned('30239', 10),
  energyPerPoint: tuned('30240', 3),
  chance: tuned('30241', 20),
  /** Points in the pool for one percent more. */
  pointsPerPercent: tuned('30242', 50),
  /** No producer lights up so soon after the game has begun. */
  calm: tuned('30244', 180),
  /** From one start to the next. */
  rest: tuned('30245', 180),
  lightPool: tuned('30246', 60),
  /** How often the light goes to a producer that is nearly empty, and what counts as that. */
  lowChance: tuned('30247', 50),
  lowStore: tuned('30248', 10),
  lightTime: tuned('30249', 180),
  lightMost: tuned('30250', 100),
} as const;
