import { makeRivals, type Rival, randomFrom } from '#content/rivals';
import { dayNumber, startOfDay } from '#framework/GameDate';
import { nameOf } from '../accounts/nameOf';

/** How strong the neighbours of a match are: here an event decides who wins. */
export interface Pace {
  /** Points of somebody who plays for eight minutes; half of the neighbours are faster. With 0 they never play. */
  readonly visit: number;
  /** How often a day the laziest and the keenest of them play. */
  readonly visits?: readonly [least: number, most: number];
  /** What each of them has when the match begins. */
  readonly ahead?: readonly number[];
  /** Points come by the clock instead, by the chair on which somebody sits. */
  readonly drips?: (chair: number) => Drip;
}

/** Every so many seconds a number between these two. */
export interface Drip {
  readonly every: number;
  readonly gain: readonly [least: number, most: number];
}

/** An invented neighbour, with the moment of each point on the way to the goal. Seconds. */
export interface Racer {
  readonly rival: Rival;
  readonly points: readonly number[];
}

export interface Field {
  /** The same seed gives the same people with the same points, so nothing of them is stored. */
  readonly seed: string;
  readonly count: number;
  /** The others sit before them. */
  readonly firstChair?: number;
  readonly begin: number;
  readonly goal: number;
  readonly pace: Pace;
}

/** Pages of matches have room for so many letters of a name. */
const LETTERS = 4;
const VISIT = 480;
const HOUR = 3600;
/** A day of play lasts from eight in the morning until midnight. */
const MORNING = 8 * HOUR;
const AWAKE = 16 * HOUR;

export function racersOf({ seed, count, firstChair = 0, begin, goal, pace }: Field): readonly Racer[] {
  const random = randomFrom(`${seed}:pace`);
  const people = makeRivals({ seed, count, begin, end: begin + AWAKE, best: goal, middle: goal });
  const names = new Set<string>();
  return people.map((person, i) => {
    const rival = { ...person, nickName: shortName(person, names) };
    const drip = pace.drips?.(firstChair + i);
    if (drip) return { rival, points: dripsOf(random, begin, goal, drip) };
    const ahead = Array<number>(pace.ahead?.[i] ?? 0).fill(begin);
    return { rival, points: [...ahead, ...pointsOf(random, begin, goal - ahead.length, pace)] };
  });
}

function shortName({ nickName, userId }: Rival, taken: Set<string>): string {
  let name = nickName;
  for (let i = 0; name.length > LETTERS || taken.has(name); i++) name = nameOf(`${userId}${i || ''}`);
  taken.add(name);
  return name;
}

function dripsOf(random: () => number, begin: number, goal: number, { every, gain }: Drip): number[] {
  const [least, most] = gain;
  const points: number[] = [];
  for (let now = begin + every * random(); points.length < goal; now = atDay(now + every)) {
    const more = least + Math.floor(random() * (most - least + 1));
    for (let i = 0; i < more; i++) points.push(now);
  }
  return points;
}

/** They play when the match begins, as the player does, and then come back a few times a day. */
function pointsOf(random: () => number, begin: number, goal: number, { visit, visits = [0.25, 6] }: Pace): number[] {
  if (!visit) return Array(goal).fill(Number.POSITIVE_INFINITY);
  const [least, most] = visits;
  const often = least * (most / least) ** random();
  const each = VISIT / (visit * (0.6 + random()));
  const points: number[] = [];
  let now = begin;
  let left = VISIT * (0.2 + 0.8 * random());
  while (points.length < goal) {
    if (left <= 0) {
      now = atDay(now + (AWAKE / often) * (0.5 + random())) + 600 * random();
      left = VISIT * (0.7 + 0.6 * random());
    }
    now += each;
    left -= each;
    points.push(now);
  }
  return points;
}

/** Nobody plays at night. */
const atDay = (time: number): number => Math.max(time, startOfDay(dayNumber(time)) + MORNING);
