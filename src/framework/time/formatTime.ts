const DAY = '天';
const HOUR = '时';
const MINUTE = '分';
const SECOND = '秒';

export interface TimeComponents {
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
}

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** Splits seconds into days, hours, minutes and seconds. */
export function formatTimeToComponents(seconds: number): TimeComponents {
  return {
    day: Math.floor(seconds / 86400),
    hour: Math.floor(seconds / 3600) % 24,
    minute: Math.floor((seconds % 3600) / 60),
    second: Math.floor(seconds % 60),
  };
}

/**
 * Returns a text such as "1天3时", "5时10分" or "10分". If `short` is true, it has only the first unit. Days are used from
 * 25 hours on.
 */
export function formatTime(seconds: number, short = false): string {
  const { day, hour, minute } = formatTimeToComponents(seconds);
  const hours = day * 24 + hour;
  if (hours > 24) return `${day}${DAY}${short ? '' : hour + HOUR}`;
  if (hours > 0) return `${hours}${HOUR}${short ? '' : minute + MINUTE}`;
  return `${minute}${MINUTE}`;
}

export function formatActivityButtonTime(seconds: number, short = false): string {
  const { day, hour, minute, second } = formatTimeToComponents(seconds);
  if (day > 0) return `${day}${DAY}${short ? '' : hour + HOUR}`;
  if (hour > 0) return `${hour}${HOUR}${short ? '' : minute + MINUTE}`;
  return minute > 0 ? `${minute}${MINUTE}` : `${second}${SECOND}`;
}

export function formatSpaceTravelTime(seconds: number): string {
  const { day, hour, minute, second } = formatTimeToComponents(seconds);
  if (day > 0) return `${day}${DAY}${hour}${HOUR}`;
  if (hour > 0) return `${hour}${HOUR}${minute}${MINUTE}`;
  return minute > 0 ? `${minute}${MINUTE}${second}${SECOND}` : `${second}${SECOND}`;
}

/** Returns a text such as "62:05". Minutes can be above 59. */
export function formatTimeToMinAndSec(seconds: number): string {
  return `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(Math.floor(seconds % 60))}`;
}

/** Returns a text such as "01:02:05", or "02:05" below one hour. With `hoursOnly`, it is "01" from one hour on. */
export function formatTimeWithoutUnit(seconds: number, hoursOnly = false): string {
  const hours = Math.floor(seconds / 3600);
  if (hours > 0 && hoursOnly) return twoDigits(hours);
  return `${hours > 0 ? `${twoDigits(hours)}:` : ''}${formatTimeToMinAndSec(seconds % 3600)}`;
}
