/** The game's calendar everywhere: days turn at midnight UTC+8. */
export const ChineseTimeZone = 8;

const HOUR = 3600;
const DAY = 24 * HOUR;

/** A moment as the clocks and calendars of one time zone show it, whatever the device is set to. */
export class GameDate {
  readonly year: number;
  /** From 0. */
  readonly month: number;
  /** Of the month, from 1. */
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

  /** Milliseconds, so that two moments can be compared and subtracted. */
  valueOf(): number {
    return this.timestamp * 1000;
  }
}

/** Whole days since 1970 in the game's calendar. */
export const dayNumber = (timestamp: number): number => Math.floor((timestamp + ChineseTimeZone * HOUR) / DAY);

/** When such a day begins. */
export const startOfDay = (day: number): number => day * DAY - ChineseTimeZone * HOUR;
