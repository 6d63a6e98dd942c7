const DAY = 86_400_000;
/** The calendar of live events comes round, and one of its beginnings. */
const [ROUND, CALENDAR] = [56 * DAY, Date.UTC(2026, 0, 4, 16)];

/** Noon of a day of the calendar's next round, in milliseconds: whenever a bot plays, it meets the same events. */
export const calendarDay = (day: number): number =>
  Date.now() + ROUND - ((Date.now() - CALENDAR) % ROUND) + (day + 0.5) * DAY;
