import { randomFrom } from '#content/rivals';
import { randomElement } from '#framework/utils/lists';
import { type Pace, simulateRacers } from '../racers';

interface Plan {
  /** Goal of each match. Further matches use the last goal. */
  readonly goals: readonly number[];
  readonly seats: number;
  readonly days: number;
  readonly pace: Pace;
  /** The player's points in eight minutes of play. `pace.pointsPerVisit` by default. */
  readonly own?: number;
}

export interface Outcome {
  /** Average number of finished matches in an event run. */
  readonly matches: number;
  /** Share of the matches in which the player reached each place, from the first place to the last. The sum is 1. */
  readonly places: readonly number[];
}

export const VISIT = 480;
export const HOURS = [8, 12.5, 16, 19.5, 22];
/** Unix time in seconds of a midnight in UTC+8. */
export const START = Date.UTC(2026, 0, 4, 16) / 1000;
export const SEARCH = 12;

/**
 * Simulates players who play once or five times a day for eight minutes, in many event runs. Returns how often they
 * reach each place.
 * Use it to choose the goals and the speed of simulated players.
 */
export function playRuns(
  visitsADay: 1 | 5,
  { goals, seats, days, pace, own = pace.pointsPerVisit }: Plan,
  runs = 200,
): Outcome {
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
          others = simulateRacers(field).map(({ points }) => points);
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
