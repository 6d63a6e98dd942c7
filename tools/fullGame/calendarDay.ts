const DAY = 86_400_000;
/** Time of one start of the event calendar. It is later than all saves of tools/players. */
const CALENDAR = Date.UTC(2026, 2, 1, 16);

/** Time in milliseconds, `day` days after noon on day 0 of the event calendar. Tests then have the same events. */
export const calendarDay = (day: number): number => CALENDAR + (day + 0.5) * DAY;
