/* The daily tasks change at five o'clock in the morning, in the time zone of the device. */

const CHANGE_HOUR = 5;

/** Returns the Unix time of five o'clock on the day of `timestamp`, or `daysLater` days after it. */
export function morningOf(timestamp: number, daysLater = 0): number {
  const date = new Date(timestamp * 1000);
  date.setDate(date.getDate() + daysLater);
  return Math.floor(date.setHours(CHANGE_HOUR, 0, 0, 0) / 1000);
}

/** Returns the last time it was five o'clock. */
export function lastMorning(now: number): number {
  const today = morningOf(now);
  return today <= now ? today : morningOf(now, -1);
}

/** Returns the next time it is five o'clock. Returns `now` if it is exactly five. */
export function nextMorning(now: number): number {
  const today = morningOf(now);
  return today >= now ? today : morningOf(now, 1);
}
