const DAY = 86_400_000;
/** One beginning of the calendar of live events; grown saves are older. */
const CALENDAR = Date.UTC(2026, 2, 1, 16);

/** Noon of a day of the calendar, in milliseconds: whenever a bot plays, it meets the same events on the same day. */
export const calendarDay = (day: number): number => CALENDAR + (day + 0.5) * DAY;
