import { randomFrom } from '#content/rivals';
import { randomElement } from '#framework/lists';
import { type Pace, racersOf } from '../racers';

interface Plan {
  /** The goals of the matches, one after another; the last one repeats. */
  readonly goals: readonly number[];
  readonly seats: number;
  readonly days: number;
  readonly pace: Pace;
  /** The player's own points a visit; as the pace says when nothing is said. */
  readonly own?: number;
}

export interface Outcome {
  /** Finished in one run. */
  readonly matches: number;
  /** How often each place was reached, from the first on; together 1. */
  readonly places: readonly number[];
}

export const VISIT = 480;
export const HOURS = [8, 12.5, 16, 19.5, 22];
/** A midnight in UTC+8. */
export const START = Date.UTC(2026, 0, 4, 16) / 1000;
export const SEARCH = 12;

/**
 * Who wins: players come once or five times a day for eight minutes, earn what the pace calls usual, and go from match
 * to match, through many runs of an event. Tune goals and pace until both see what they should.
 */
export function playRuns(visitsADay: 1 | 5, { goals, seats, days, pace, own = pace.visit }: Plan, runs = 200): Outcome {
  const won = Array.from({ length: seats }, () => 0);
  for (let run = 0; run < runs; run++) {
    const random = randomFrom(`${visitsADay}:${run}`);
    const hours = visitsADay === 5 ? HOURS : [randomElement(HOURS, random) ?? 8];
    const visits = Array.from({ length: days }, (_, day) => hours.map((hour) => START + day * 86_400 + hour * 3600));
    let match = 0;
    let score = 0;
    let others: readonly (readonly number[])[] = [];
    for (const from of visits.flat()) {
      for (let now = from; now < from + VISIT; now += VISIT / own) {
        const goal = goals[Math.min(match, goals.length - 1)] ?? 0;
        if (others.length === 0) {
          now += SEARCH;
          const field = { seed: `${visitsADay}:${run}:${match}`, count: seats - 1, begin: now, goal, pace };
          others = racersOf(field).map(({ points }) => points);
        }
        if (++score < goal) continue;
        const place = others.filter((points) => (points.at(-1) ?? 0) <= now).length;
        won[place] = (won[place] ?? 0) + 1;
        others = [];
        score = 0;
        match++;
      }
    }
  }
  const all = won.reduce((sum, count) => sum + count, 0);
  return { matches: all / runs, places: won.map((count) => count / all) };
}
