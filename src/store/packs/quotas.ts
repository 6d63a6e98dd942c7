import { formatTimeToMinAndSec } from '#framework/time/formatTime';
import { ChineseTimeZone, GameDate } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';

/** How often the purchase limit of a pack is reset. Values of the column `type` in the table "gifts". */
export enum GiftQuotaType {
  Common = 1,
  /** The limit is never reset. The pack disappears from the store when it is sold out. */
  Forever = 2,
  EveryDay = 3,
  EveryWeek = 4,
  EveryMonth = 5,
}

export enum ModelDateKind {
  Year = 0,
  Month = 1,
  Day = 2,
}

const DAY = 86_400;

const midnight = (year: number, month: number, day: number): number =>
  Date.UTC(year, month, day) / 1000 - ChineseTimeZone * 3600;

/** Returns the year, month or day of a date such as "2026-6-1". A missing part is taken from the current date. */
export function getDateByKind(text: string, kind: ModelDateKind): number {
  const { year, month, day } = new GameDate(TickManager.timestamp);
  const part = Number.parseInt(text.split('-')[kind] ?? '', 10);
  return Number.isNaN(part) ? ([year, month + 1, day][kind] ?? 0) : part;
}

/**
 * Returns the start of a day as Unix time in seconds. `text` is a date from a table, such as "2026-6-1", in the game's
 * time zone.
 */
export function startOfDay(text: string): number {
  const [year, month, day] = [ModelDateKind.Year, ModelDateKind.Month, ModelDateKind.Day].map((kind) =>
    getDateByKind(text, kind),
  );
  return midnight(year ?? 0, (month ?? 1) - 1, day ?? 1);
}

/** True if a new day, week or month has begun since `since`. Always false for limits that are not reset. */
export function getIsResetByType(type: GiftQuotaType, since: number): boolean {
  if (type === GiftQuotaType.EveryDay) return !TickManager.isTimeToday(since);
  if (type === GiftQuotaType.EveryWeek) return since < TickManager.weekStartTime();
  if (type !== GiftQuotaType.EveryMonth) return false;
  const [then, now] = [new GameDate(since), new GameDate(TickManager.timestamp)];
  return then.month !== now.month || then.year !== now.year;
}

/**
 * Seconds until the purchase limit is reset. 0 if it is never reset. For weekly limits, the result is only exact to the
 * day, except on Sunday.
 */
export function getNextResetTime(type: GiftQuotaType): number {
  const now = new GameDate(TickManager.timestamp);
  const toMidnight = midnight(now.year, now.month, now.day + 1) - now.timestamp;
  if (type === GiftQuotaType.EveryDay) return toMidnight;
  if (type === GiftQuotaType.EveryWeek) return now.weekday ? (7 - now.weekday) * DAY + 1 : toMidnight;
  return type === GiftQuotaType.EveryMonth ? midnight(now.year, now.month + 1, 1) - now.timestamp : 0;
}

/** Returns a duration such as "4:05:09" or "05:09". If it is longer than a day, returns only the days, such as "3天". */
export function secondToTime(seconds: number): string {
  if (seconds > DAY) return `${Math.floor(seconds / DAY)}${TickManager.dayString}`;
  const hours = Math.floor(seconds / 3600);
  return `${hours ? `${hours}:` : ''}${formatTimeToMinAndSec(seconds % 3600)}`;
}
