import { makeRivals, type Rival, randomFrom } from '#content/rivals';
import { dayNumber, startOfDay } from '#framework/time/GameDate';
import { nameOf } from '../accounts/nameOf';

/** Speed of the simulated players in a match. It decides how often real players win. */
export interface Pace {
  /**
   * Points of a simulated player in eight minutes of play. They are multiplied by a random factor from 0.6 to 1.6. 0 if
   * the simulated players never play.
   */
  readonly pointsPerVisit: number;
  /** Visits in a day, for the laziest and the most active simulated player. */
  readonly visitsPerDay?: readonly [least: number, most: number];
  /** One number for each simulated player. 0 by default. */
  readonly startPoints?: readonly number[];
  /**
   * If this is set, simulated players get points at regular intervals instead of in visits. The values depend on the
   * seat.
   */
  readonly regularPoints?: (seatIndex: number) => RegularPoints;
}

/**
 * A simulated player gets points at intervals of `every` seconds: each time a random number between the two values of
 * `gain`. After midnight, there is a pause until 8:00.
 */
export interface RegularPoints {
  readonly every: number;
  readonly gain: readonly [least: number, most: number];
}

/**
 * A simulated player. `points` contains the Unix time in seconds of each point, at least up to the goal. The time is
 * `Infinity` for points that the player never gets.
 */
export interface SimulatedRacer {
  readonly rival: Rival;
  readonly points: readonly number[];
}

export interface RaceSetup {
  /** Text that determines the random numbers. So the same setup always creates the same players and points. */
  readonly seed: string;
  readonly count: number;
  /** Index of the first simulated player's seat. 0 by default. */
  readonly firstSeatIndex?: number;
  readonly begin: number;
  readonly goal: number;
  readonly pace: Pace;
}

/** Largest length of a name. The list of a match has no space for more. */
const MAX_NAME_LENGTH = 4;
const VISIT_SECONDS = 480;
const HOUR = 3600;
/** Seconds after midnight at which simulated players start to play again. */
const MORNING_SECONDS = 8 * HOUR;
const PLAY_DAY_SECONDS = 16 * HOUR;

export function simulateRacers({
  seed,
  count,
  firstSeatIndex = 0,
  begin,
  goal,
  pace,
}: RaceSetup): readonly SimulatedRacer[] {
  const random = randomFrom(`${seed}:pace`);
  const people = makeRivals({ seed, count, begin, end: begin + PLAY_DAY_SECONDS, best: goal, middle: goal });
  const names = new Set<string>();
  return people.map((person, i) => {
    const rival = { ...person, nickName: shortName(person, names) };
    const regular = pace.regularPoints?.(firstSeatIndex + i);
    if (regular) return { rival, points: regularPointsOf(random, begin, goal, regular) };
    const ahead = Array<number>(pace.startPoints?.[i] ?? 0).fill(begin);
    return { rival, points: [...ahead, ...pointsOf(random, begin, goal - ahead.length, pace)] };
  });
}

function shortName({ nickName, userId }: Rival, taken: Set<string>): string {
  let name = nickName;
  for (let i = 0; name.length > MAX_NAME_LENGTH || taken.has(name); i++) name = nameOf(`${userId}${i || ''}`);
  taken.add(name);
  return name;
}

function regularPointsOf(random: () => number, begin: number, goal: number, { every, gain }: RegularPoints): number[] {
  const [least, most] = gain;
  const points: number[] = [];
  for (let now = begin + every * random(); points.length < goal; now = moveToDaytime(now + every)) {
    const more = least + Math.floor(random() * (most - least + 1));
    for (let i = 0; i < more; i++) points.push(now);
  }
  return points;
}

/**
 * Returns the times at which a simulated player gets points. The player plays at the start of the match and in later
 * visits.
 */
function pointsOf(
  random: () => number,
  begin: number,
  goal: number,
  { pointsPerVisit, visitsPerDay = [0.25, 6] }: Pace,
): number[] {
  if (!pointsPerVisit) return Array(goal).fill(Number.POSITIVE_INFINITY);
  const [least, most] = visitsPerDay;
  const visitsADay = least * (most / least) ** random();
  const secondsPerPoint = VISIT_SECONDS / (pointsPerVisit * (0.6 + random()));
  const points: number[] = [];
  let now = begin;
  let left = VISIT_SECONDS * (0.2 + 0.8 * random());
  while (points.length < goal) {
    if (left <= 0) {
      now = moveToDaytime(now + (PLAY_DAY_SECONDS / visitsADay) * (0.5 + random())) + 600 * random();
      left = VISIT_SECONDS * (0.7 + 0.6 * random());
    }
    now += secondsPerPoint;
    left -= secondsPerPoint;
    points.push(now);
  }
  return points;
}

/** Moves a time between midnight and 8:00 to 8:00. */
const moveToDaytime = (time: number): number => Math.max(time, startOfDay(dayNumber(time)) + MORNING_SECONDS);
