/* The daily tasks change at five in the morning by the clock of the device, wherever the player is. */

const HOUR = 5;

/** Five o'clock of the calendar day that holds a moment, or of a day after it. */
export function morningOf(timestamp: number, daysLater = 0): number {
  const date = new Date(timestamp * 1000);
  date.setDate(date.getDate() + daysLater);
  return Math.floor(date.setHours(HOUR, 0, 0, 0) / 1000);
}

/** The latest one that has been. */
export function lastMorning(now: number): number {
  const today = morningOf(now);
  return today <= now ? today : morningOf(now, -1);
}

/** The one that comes, or is just now. */
export function nextMorning(now: number): number {
  const today = morningOf(now);
  return today >= now ? today : morningOf(now, 1);
}
