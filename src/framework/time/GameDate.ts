/** Hours between UTC and the game's time zone. A new day starts at midnight of this time zone for all players. */
export const ChineseTimeZone = 8;

const HOUR = 3600;
const DAY = 24 * HOUR;

/** Date and time of day in one time zone, whatever time zone the device has. */
export class GameDate {
  readonly year: number;
  /** 0 to 11. */
  readonly month: number;
  /** Day of the month, from 1. */
  readonly day: number;
  /** 0 is Sunday. */
  readonly weekday: number;
  readonly hours: number;
  readonly minutes: number;
  readonly seconds: number;

  constructor(
    readonly timestamp: number,
    zone = ChineseTimeZone,
  ) {
    const shifted = new Date((timestamp + zone * HOUR) * 1000);
    this.year = shifted.getUTCFullYear();
    this.month = shifted.getUTCMonth();
    this.day = shifted.getUTCDate();
    this.weekday = shifted.getUTCDay();
    this.hours = shifted.getUTCHours();
    this.minutes = shifted.getUTCMinutes();
    this.seconds = shifted.getUTCSeconds();
  }

  /** Returns milliseconds, so that dates can be compared and subtracted. */
  valueOf(): number {
    return this.timestamp * 1000;
  }
}

/** Number of whole days since 1970 in the game's time zone. */
export const dayNumber = (timestamp: number): number => Math.floor((timestamp + ChineseTimeZone * HOUR) / DAY);

/** Unix time in seconds when a day starts. `day` is a result of `dayNumber`. */
export const startOfDay = (day: number): number => day * DAY - ChineseTimeZone * HOUR;

/** Unix time in seconds when the Monday of this week starts. */
export function startOfWeek(timestamp: number): number {
  const day = dayNumber(timestamp);
  return startOfDay(day - ((day + 3) % 7));
}
