/*
 * Checks that the simulated players are neither too strong nor too weak, and that they behave
 * plausibly. The first three tests take goals, seats and pace from the event definitions and game
 * tables, then simulate a player with one visit a day and one with five. They compare the average
 * number of matches and the share of each place, so a change in the tables can make them fail. The
 * last test calls `simulateRacers` directly.
 */
import { expect, test } from 'vitest';
import { EnActivityType } from '#schema/pb';
import { GameTables } from '../GameTables';
import { matchedEvents } from './matchedEvents';
import { simulateRacers } from './racers';
import { playPots } from './testing/playPots';
import { type Outcome, playRuns } from './testing/playRuns';

test('gives active players of the space race all places, and casual ones not only the last', () => {
  const race = matchedEvents.get(EnActivityType.ACTIVITY_TYPE_SPACE_TRAVEL) ?? expect.fail();
  const tables = new GameTables();
  const pace = race.pace(tables, 1);
  const plan = { goals: tables.rows('matchStages').map(({ target }) => target), seats: race.seatCount, days: 2, pace };
  const [rare, keen] = [playRuns(1, plan), playRuns(5, plan)];
  // Average place, weighted by share. Shares of 0.5, 0.3 and 0.2 give 0.5 + 0.6 + 0.6 = 1.7.
  const average = ({ places }: Outcome) => places.reduce((sum, share, i) => sum + share * (i + 1), 0);
  expect([Math.round(rare.matches), Math.round(keen.matches)]).toEqual([3, 8]);
  // The smallest share is checked, so even the rarest place has to occur in more than 1% of the
  // matches.
  expect(Math.min(...keen.places)).toBeGreaterThan(0.01);
  expect(rare.places.at(-1)).toBeLessThan(0.3);
  expect(average(keen)).toBeLessThan(2.4);
  expect(average(rare)).toBeGreaterThan(2.9);
});

test('lets active players of the dice trip lose sometimes, and casual ones win sometimes', () => {
  const tables = new GameTables();
  const trip = matchedEvents.get(EnActivityType.ACTIVITY_TYPE_CHRISTMAS) ?? expect.fail();
  const goals = [1, 2, 3].map((match) => trip.goal(tables, match));
  // The player gets five points in each visit.
  const plan = { goals, seats: trip.seatCount, days: 3, pace: trip.pace(tables, 1), own: 5 };
  const [rare, keen] = [playRuns(1, plan), playRuns(5, plan)];
  expect([Math.round(rare.matches), Math.round(keen.matches)]).toEqual([1, 5]);
  expect(Math.min(...keen.places)).toBeGreaterThan(0.01);
  expect(keen.places[0]).toBeLessThan(0.6);
  expect(rare.places.at(-1)).toBeLessThan(0.5);
});

test('lets active players break four pots and casual ones one, with different places', () => {
  const tables = new GameTables();
  const pot = matchedEvents.get(EnActivityType.ACTIVITY_TYPE_HALLOWEEN) ?? expect.fail();
  // `own` is the average number of sticks that the player gets in each visit.
  const plan = { goal: pot.goal(tables, 2), seats: pot.seatCount, days: 2, pace: pot.pace(tables, 2), own: 3.2 };
  const [rare, keen] = [playPots(1, plan), playPots(5, plan)];
  expect([Math.round(rare.matches), Math.round(keen.matches)]).toEqual([1, 4]);
  expect(Math.min(...keen.places)).toBeGreaterThan(0.03);
  expect(keen.places[0]).toBeLessThan(0.5);
  expect(rare.places.at(-1)).toBeLessThan(0.5);
});

test('creates the same simulated players each time, who play only by day', () => {
  // 14:00 UTC is 22:00 in UTC+8, so play soon runs into the night pause.
  const begin = Date.UTC(2026, 0, 5, 14) / 1000;
  // The first visit brings at most about 110 × 1.6 = 176 points. A goal of 300 therefore forces
  // later visits, whose hours are worth checking.
  const field = { seed: 'a', count: 40, begin, goal: 300, pace: { pointsPerVisit: 110 } };
  const racers = simulateRacers(field);
  expect(simulateRacers(field)).toEqual(racers);
  const hours = racers.flatMap(({ points }) => points.map((time) => ((time / 3600 + 8) % 24) | 0));
  // Hour 0 is allowed. Only the start of a visit is moved to daytime, and a random delay of up to
  // 600 seconds plus a visit of up to 624 seconds can pass midnight.
  expect(hours.some((hour) => hour >= 1 && hour < 8)).toBe(false);
  // The names must be short enough for the list.
  expect(racers.filter(({ rival }) => rival.nickName.length > 4)).toEqual([]);
  expect(new Set(racers.map(({ rival }) => rival.nickName)).size).toBe(racers.length);
  // Sorts a copy, because `sort` would reorder the array under test and hide a wrong order.
  for (const { points } of racers) expect(points).toEqual([...points].sort((a, b) => a - b));
});
