const DAY = 86_400_000;
/** Time of one start of the event calendar. It is later than all saves of tools/players. */
const CALENDAR = Date.UTC(2026, 2, 1, 16);

/**
 * Returns noon of a day of the event calendar, in milliseconds. A test that starts then has the same events in each
 * run.
 */
export const calendarDay = (day: number): number => CALENDAR + (day + 0.5) * DAY;
