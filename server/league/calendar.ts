import { dayNumber, startOfDay } from '#framework/GameDate';

export const DAY = 86_400;
export const WEEK = 7 * DAY;
/** Results are on show until then; regions can be changed afterwards. */
export const RESULTS = 5 * 3600;

/** The Monday, 00:00 in UTC+8, before a moment. */
export function mondayBefore(now: number): number {
  const day = dayNumber(now);
  return startOfDay(day - ((day + 3) % 7));
}

/** On Mondays, once the results have been on show, everybody may move. */
export function isMovingDay(now: number): boolean {
  const since = now - mondayBefore(now);
  return since >= RESULTS && since < DAY;
}
