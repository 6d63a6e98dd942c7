/*
 * Simulates many runs of the candy town event to check how many towns a player completes and how
 * the places are spread. `playRun` walks through the moments at which the player gets a candy,
 * spends candies along the way through a town, and compares the finish with simulated opponents.
 * Seeds come from the run number, so the runs differ from each other without depending on chance.
 */
import { expect, test } from 'vitest';
import { randomFrom } from '#content/rivals';
import { GameTables } from '../GameTables';
import { BUILDINGS, buildingsOf, candyTown } from './candyTown';
import { simulateRacers } from './racers';

const HOURS = [8, 12.5, 16, 19.5, 22];
/** Unix time in seconds of a midnight in UTC+8. */
const START = Date.UTC(2026, 0, 4, 16) / 1000;
const [DAYS, VISIT, SEARCH] = [3, 480, 10];
const FIRST_CANDIES = 40;
const RUNS = 200;

const tables = new GameTables();

/**
 * Simulates a player who uses all candies as soon as possible and buys one big gift in each town. Returns the places of
 * the finished matches.
 */
function playRun(seed: string, visitsADay: 1 | 5, candiesEach: number): number[] {
  const random = randomFrom(seed);
  // A player with one visit a day draws the hour once and keeps it on all days.
  const hours = visitsADay === 5 ? HOURS : [HOURS[Math.floor(random() * HOURS.length)] ?? 8];
  // One moment per candy, in ascending order. With 22 candies, they come about 21.8 seconds apart.
  const moments = Array.from({ length: DAYS }, (_, day) => hours.map((hour) => START + day * 86_400 + hour * 3600))
    .flat()
    .flatMap((from) => Array.from({ length: candiesEach }, (_, i) => from + (i * VISIT) / candiesEach));
  const places: number[] = [];
  const enter = (begin: number) => {
    const room = `${seed}:${places.length}`;
    const field = { seed: room, count: candyTown.seatCount - 1, begin, goal: BUILDINGS };
    const others = simulateRacers({ ...field, pace: candyTown.pace(tables, places.length) });
    const seat = { match: places.length, room, opens: begin, score: 0, since: begin };
    // Prices in the order of payment: the gift in building 3 is paid right after arriving there.
    const way = buildingsOf(tables, seat).flatMap(({ arriveCost, occupyCost, roomId }) =>
      roomId === 3 ? [arriveCost, occupyCost] : [arriveCost],
    );
    return { others, way };
  };
  let town = enter(START + SEARCH);
  let candies = FIRST_CANDIES;
  for (const now of moments) {
    candies++;
    for (let price = town.way[0]; price !== undefined && candies >= price; price = town.way[0]) {
      candies -= price;
      town.way.shift();
    }
    if (town.way.length) continue;
    // Opponents who finish at the same moment count as faster. If two are done, the place is 3.
    places.push(town.others.filter(({ points }) => (points.at(-1) ?? 0) <= now).length + 1);
    town = enter(now + SEARCH);
  }
  return places;
}

test.each([
  ['lets a casual player complete one town, mostly not as the last', 1, 22, 1, 0.4],
  ['lets an active player complete five towns, with all four places', 5, 33, 5, 0.25],
] as const)('%s', (_, visits, candies, towns, last) => {
  const places = Array.from({ length: RUNS }, (_run, i) => playRun(`${i}`, visits, candies)).flat();
  const share = [1, 2, 3, 4].map((place) => places.filter((each) => each === place).length / places.length);
  // Unfinished towns have no place, so this is the average number of completed towns.
  expect(Math.round(places.length / RUNS)).toBe(towns);
  expect(Math.min(...share)).toBeGreaterThan(0.03);
  expect(share[3]).toBeLessThan(last);
});
