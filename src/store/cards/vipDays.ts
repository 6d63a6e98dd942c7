import { dayNumber } from '#framework/time/GameDate';
import type { StoreCardData } from '#schema/pb';

export interface VipDay {
  /** Any Unix time in seconds on this day. */
  readonly timestamp: number;
  readonly claimed: boolean;
  /** True if the card is valid on this day. */
  readonly valid: boolean;
}

const DAY = 86_400;
/** Maximum number of days up to today, and also of days after today. */
const MAX_DAYS = 30;

const isSameDay = (a: number, b: number): boolean => dayNumber(a) === dayNumber(b);

export const isClaimedOn = (card: StoreCardData | undefined, time: number): boolean =>
  card?.claimDates.some((date) => isSameDay(date, time)) ?? false;

/**
 * Returns the days of a VIP card around `now`, from the earliest to the latest. Without a valid card, returns 30 days
 * from today on as an example.
 */
export function vipDays(card: StoreCardData | undefined, now: number): readonly VipDay[] {
  const isValid = card !== undefined && card.endTime > now;
  if (!isValid) return timesFrom(now, DAY).map((timestamp) => ({ timestamp, claimed: false, valid: false }));
  const start = card.startTime > 0 ? card.startTime : now;
  const { endTime } = card;
  const past = timesFrom(now, -DAY).filter((time) => time >= start || isSameDay(time, start));
  const ahead = timesFrom(now + DAY, DAY).filter((time) => time <= endTime || isSameDay(time, endTime));
  return [...past.reverse(), ...ahead].map((timestamp) => ({
    timestamp,
    claimed: isClaimedOn(card, timestamp),
    valid: true,
  }));
}

const timesFrom = (from: number, step: number): number[] => Array.from({ length: MAX_DAYS }, (_, i) => from + i * step);
