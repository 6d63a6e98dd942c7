import { TickManager } from '#framework/time/TickManager';

/** Units of time: the text of each unit, and the name of its picture in the entrances' atlas. */
const UNITS = [
  [TickManager.dayString, 'd'],
  [TickManager.hourString, 'h'],
  [TickManager.minString, 'm'],
  [TickManager.secondString, 's'],
] as const;

export interface TimePair {
  readonly number: string;
  readonly unit: (typeof UNITS)[number][1];
}

/** Splits a time into numbers and units, such as 2 "d" and 5 "h". Each unit is also the name of its picture. */
export function timePairs(seconds: number, short = false): readonly TimePair[] {
  let rest = TickManager.formatActivityButtonTime(seconds, short);
  const pairs: TimePair[] = [];
  for (const [word, unit] of UNITS) {
    const [number, more] = rest.split(word);
    if (number === undefined || more === undefined) continue;
    pairs.push({ number, unit });
    rest = more;
  }
  return pairs;
}
