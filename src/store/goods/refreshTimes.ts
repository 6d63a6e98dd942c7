import type { ShopModel } from '#config/generated/models';
import { formatTimeToMinAndSec } from '#framework/formatTime';
import { dayNumber, GameDate, startOfDay } from '#framework/GameDate';

/** How goods come back: the column `RefreshType` of the table "shops". */
export enum RefreshType {
  NONE = 0,
  /** At its hours, and with a new day. */
  Refresh = 1,
  /** Also at once, for diamonds. */
  Manual = 2,
}

/** An hour that never strikes: the new day itself refreshes everything. */
const MIDNIGHT = 24;

/** The first hour of the row after a moment, else the first one of the next day; -1 without any. */
export function nextRefreshHour({ RefreshTime }: ShopModel, since: number): number {
  const hours = RefreshTime.split(',')
    .map((hour) => Number.parseInt(hour, 10))
    .filter((hour) => !Number.isNaN(hour))
    .sort((a, b) => a - b);
  const { hours: last } = new GameDate(since);
  return hours.find((hour) => hour > last) ?? hours[0] ?? -1;
}

/** A new day has begun since then, or one of the row's hours has struck. */
export function isRefreshDue(row: ShopModel, since: number, now: number): boolean {
  if (row.RefreshType === RefreshType.NONE) return false;
  if (dayNumber(since) !== dayNumber(now)) return true;
  const hour = nextRefreshHour(row, since);
  return new GameDate(since).hours < hour && new GameDate(now).hours >= hour;
}

/** A clock down to an hour of today. One that has struck comes back tomorrow, but midnight refreshes before it. */
export function clockTo(hour: number, now: number): string {
  const passed = now - startOfDay(dayNumber(now));
  const left = hour * 3600 - passed;
  return clockText(left >= 0 ? left : MIDNIGHT * 3600 - passed);
}

const clockText = (seconds: number): string =>
  `${Math.floor(seconds / 3600)}:${formatTimeToMinAndSec(Math.floor(seconds % 3600))}`;

/** "1:02:05" or "1:05"; "NO" when nothing is left. */
export function coolDownText(seconds: number): string {
  if (seconds <= 0) return 'NO';
  if (seconds >= 3600) return clockText(seconds);
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
}
