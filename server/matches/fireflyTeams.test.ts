import { expect, test } from 'vitest';
import { randomFrom } from '#content/rivals';
import { GameTables } from '../GameTables';
import { fireflyTeams, isWon, nextStage } from './fireflyTeams';
import type { Contender } from './MatchRooms';
import { simulateRacers } from './racers';

const VISIT = 480;
const HOUR = 3600;
const DAY = 24 * HOUR;
const HOURS = [8, 12.5, 16, 19.5, 22];
/** Unix time in seconds of a midnight in UTC+8. */
const BEGIN = Date.UTC(2026, 0, 4, 16) / 1000;
/** Number of fireflies that a player must catch before the first match. */
const JOINS = 3;

/**
 * Simulates players who play one match after the other. `catches` is the number of fireflies that they catch in each
 * visit. `npm run test:soak -- --event 39` prints how many a bot catches.
 */
function playRuns(visitsADay: 1 | 5, catches: number) {
  const tables = new GameTables();
  const goals = tables.rows('fireflyForestLevels').map(({ totalScore }) => totalScore);
  const goalOf = (level: number) => goals[level - 1] ?? 0;
  const outcomes = { matches: 0, won: 0 };
  const runs = 40;
  for (let run = 0; run < runs; run++) {
    const random = randomFrom(`${visitsADay}:${run}`);
    const hours = visitsADay === 5 ? HOURS : [HOURS[Math.floor(random() * HOURS.length)] ?? 8];
    let stage = 1;
    let match: { score: number; heard: number; readonly others: ReturnType<typeof simulateRacers> } | undefined;
    /** Ends the match if a team has reached the goal by the time `now`. */
    const look = (now: number): void => {
      const end = Math.min(now, BEGIN + 2 * DAY);
      const moments =
        match?.others.flatMap(({ points }) => points).filter((time) => time > (match?.heard ?? 0) && time <= end) ?? [];
      for (const time of [...moments.sort((a, b) => a - b), end]) {
        if (!match) break;
        const others = match.others.map(({ points }, i) => ({
          ...{ userId: String(i), value: points.filter((each) => each <= time).length },
          ...{ seatIndex: i + 1, since: 0 },
        }));
        const standings = [
          { userId: 'me', value: match.score, seatIndex: 0, since: 0 },
          ...others,
        ] as readonly Contender[];
        const place = fireflyTeams.placeOf?.(standings, 'me', goalOf(stage));
        if (!place) continue;
        outcomes.matches++;
        if (isWon(place)) outcomes.won++;
        stage = nextStage(tables, stage, match.score);
        match = undefined;
      }
      if (match) match.heard = end;
    };
    let caught = 0;
    for (const from of [0, 1, 2].flatMap((day) => hours.map((hour) => BEGIN + day * DAY + hour * HOUR))) {
      look(from);
      for (let i = 0; i < catches && from < BEGIN + 2 * DAY; i++) {
        const now = from + (i + 0.5) * (VISIT / catches);
        if (++caught <= JOINS) continue;
        if (match) {
          match.score++;
          look(now);
          continue;
        }
        const field = { seed: `${visitsADay}:${run}:${caught}`, count: 5, firstSeatIndex: 1, begin: now + 10 };
        const others = simulateRacers({ ...field, goal: goalOf(stage), pace: fireflyTeams.pace(tables, stage) });
        match = { score: 0, heard: now, others };
      }
    }
  }
  return { matches: outcomes.matches / runs, won: outcomes.won / outcomes.matches };
}

test('ends two matches of an event run with one visit a day, six with five, some of them lost', () => {
  const [rare, keen] = [playRuns(1, 31), playRuns(5, 30)];
  expect([Math.round(rare.matches), Math.round(keen.matches)]).toEqual([2, 6]);
  for (const { won } of [rare, keen]) {
    expect(won).toBeGreaterThan(0.55);
    expect(won).toBeLessThan(0.9);
  }
});
