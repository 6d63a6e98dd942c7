import { dayNumber, startOfDay } from '#framework/GameDate';

export const DAY = 86_400;
export const WEEK = 7 * DAY;
/** Players can change their region on Mondays, from this number of seconds after midnight. */
export const RESULTS_SECONDS = 5 * 3600;

/** Unix time in seconds of the latest Monday, 00:00 in UTC+8. */
export function mondayBefore(now: number): number {
  const day = dayNumber(now);
  return startOfDay(day - ((day + 3) % 7));
}

/** True on Mondays after the first `RESULTS_SECONDS`. */
export function canChangeRegion(now: number): boolean {
  const since = now - mondayBefore(now);
  return since >= RESULTS_SECONDS && since < DAY;
}
