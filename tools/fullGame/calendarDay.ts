const DAY = 86_400_000;
/**
 * A start of the event calendar, as Unix time in milliseconds. The cached saves of tools/players end before this time.
 */
const CALENDAR = Date.UTC(2026, 2, 1, 16);

/**
 * Returns noon on a day of the event calendar, as Unix time in milliseconds. 20.5 means the midnight after day 20.
 * Tests that start at such a time always have the same events.
 */
export const calendarDay = (day: number): number => CALENDAR + (day + 0.5) * DAY;
