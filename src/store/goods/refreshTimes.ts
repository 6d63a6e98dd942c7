import type { ShopModel } from '#config/generated/models';
import { formatTimeToMinAndSec } from '#framework/time/formatTime';
import { dayNumber, GameDate, startOfDay } from '#framework/time/GameDate';

/** When goods are refreshed. Values of the column `RefreshType` in the table "shops". */
export enum RefreshType {
  NONE = 0,
  /** The goods are refreshed at the hours in the column `RefreshTime`, and at midnight. */
  Refresh = 1,
  /** Like `Refresh`. The player can also refresh the goods immediately for diamonds. */
  Manual = 2,
}

/** The hour at which a day ends. At midnight, all goods are refreshed, except those with `RefreshType.NONE`. */
const MIDNIGHT = 24;

/**
 * Returns the next refresh hour after `lastRefresh`. After the last refresh hour of a day, returns the first one of the
 * next day. Returns -1 if the row has no hours.
 */
export function nextRefreshHour({ RefreshTime }: ShopModel, lastRefresh: number): number {
  const hours = RefreshTime.split(',')
    .map((hour) => Number.parseInt(hour, 10))
    .filter((hour) => !Number.isNaN(hour))
    .sort((a, b) => a - b);
  const { hours: last } = new GameDate(lastRefresh);
  return hours.find((hour) => hour > last) ?? hours[0] ?? -1;
}

/**
 * True if a new day has begun or a refresh hour has passed after `lastRefresh`. Always false for goods that are never
 * refreshed.
 */
export function isRefreshDue(row: ShopModel, lastRefresh: number, now: number): boolean {
  if (row.RefreshType === RefreshType.NONE) return false;
  if (dayNumber(lastRefresh) !== dayNumber(now)) return true;
  const hour = nextRefreshHour(row, lastRefresh);
  return new GameDate(lastRefresh).hours < hour && new GameDate(now).hours >= hour;
}

/**
 * Returns the time until `hour` today, such as "1:05:00". If this hour has passed, returns the time until midnight,
 * because the goods are refreshed then, too.
 */
export function timeUntilHour(hour: number, now: number): string {
  const passed = now - startOfDay(dayNumber(now));
  const left = hour * 3600 - passed;
  return clockText(left >= 0 ? left : MIDNIGHT * 3600 - passed);
}

const clockText = (seconds: number): string =>
  `${Math.floor(seconds / 3600)}:${formatTimeToMinAndSec(Math.floor(seconds % 3600))}`;

/** Returns a time such as "1:02:05" or "1:05", or "NO" if no time is left. */
export function coolDownText(seconds: number): string {
  if (seconds <= 0) return 'NO';
  if (seconds >= 3600) return clockText(seconds);
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
}
