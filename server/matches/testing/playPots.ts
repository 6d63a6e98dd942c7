import { randomFrom } from '#content/rivals';
import { randomElement } from '#framework/utils/lists';
import { type Pace, simulateRacers } from '../racers';
import { countShares } from '../sharedGoal';
import { HOURS, type Outcome, SEARCH, START, VISIT } from './playRuns';

interface Plan {
  readonly goal: number;
  readonly seats: number;
  readonly days: number;
  readonly pace: Pace;
  /** Average number of points that the player can pay for in each visit. It can be a fraction. */
  readonly own: number;
}

/** Simulates matches with a shared goal and returns how often the player reaches each place. */
export function playPots(visitsADay: 1 | 5, { goal, seats, days, pace, own }: Plan, runs = 200): Outcome {
  const won = Array.from({ length: seats }, () => 0);
  for (let run = 0; run < runs; run++) {
    const random = randomFrom(`${visitsADay}:${run}`);
    const hours = visitsADay === 5 ? HOURS : [randomElement(HOURS, random) ?? 8];
    const visits = Array.from({ length: days }, (_, day) => hours.map((hour) => START + day * 86_400 + hour * 3600));
    let match = 0;
    let others: readonly { readonly userId: string; readonly points: readonly number[] }[] = [];
    let mine: number[] = [];
    let affordable = 0;
    const shares = (now: number) => countShares([{ userId: 'me', points: mine }, ...others], goal, now);
    for (const from of visits.flat()) {
      // A fraction that is left at the end of a visit is kept for the next one.
      affordable += own;
      for (let now = from; affordable >= 1; now += VISIT / own, affordable--) {
        const parts = shares(now);
        if (others.length && parts.some(({ extra }) => extra)) {
          const place = parts.filter(({ value }) => value > (parts[0]?.value ?? 0)).length;
          won[place] = (won[place] ?? 0) + 1;
          others = [];
          match++;
        }
        if (others.length === 0) {
          now += SEARCH;
          const field = { seed: `${visitsADay}:${run}:${match}`, count: seats - 1, begin: now, goal, pace };
          others = simulateRacers(field).map(({ rival, points }) => ({ userId: rival.userId, points }));
          mine = [];
        }
        mine.push(now);
      }
    }
  }
  const all = won.reduce((sum, count) => sum + count, 0);
  return { matches: all / runs, places: won.map((count) => count / all) };
}
