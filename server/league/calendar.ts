import { dayNumber, startOfDay } from '#framework/time/GameDate';

export const DAY = 86_400;
export const WEEK = 7 * DAY;
/**
 * Number of seconds from the start of Monday in which the game shows the results of last week. For the rest of this
 * day, players can change their region.
 */
export const RESULTS_SECONDS = 5 * 3600;

/** Unix time in seconds of the latest Monday, 00:00 in UTC+8. */
export function mondayBefore(now: number): number {
  const day = dayNumber(now);
  return startOfDay(day - ((day + 3) % 7));
}

/** True on Mondays, except in the first `RESULTS_SECONDS` of the day. */
export function canChangeRegion(now: number): boolean {
  const since = now - mondayBefore(now);
  return since >= RESULTS_SECONDS && since < DAY;
}
