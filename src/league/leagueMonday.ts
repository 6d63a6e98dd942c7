import { startOfWeek } from '#framework/time/GameDate';

const DAY = 86_400;
/** The results of last week are shown for this long, from the start of Monday. */
export const RESULTS_SECONDS = 5 * 3600;

export const isResultTime = (timestamp: number): boolean => timestamp - startOfWeek(timestamp) <= RESULTS_SECONDS;

/** True if players can change their region: on Mondays after the results, except in the last second of the day. */
export const isRegionTime = (timestamp: number): boolean =>
  !isResultTime(timestamp) && timestamp - startOfWeek(timestamp) < DAY - 1;
