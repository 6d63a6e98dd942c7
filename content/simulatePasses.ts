// Simulates the progress on the rose pass, the pass of the daily tasks, and in rankings. Takes a few seconds.
//   npx tsx content/simulatePasses.ts     --players 200 --level 14 --roses 0.18 --pairs 0.9
//   --level is the players' level. `EnergyUse` explains --roses and --pairs.
// Target: players with five sessions a day fill the free track two days before the end of the season. Casual players
// fill two thirds of it.
import { parseArgs } from 'node:util';
import { GROUP_SIZE } from '#league/road';
import { SEASON_DAYS } from '#pass/mainLine/dailyTasks';
import { number } from './loadTables';
import { makeRivals, paceOfPass, type Rival, rankingAt } from './rivals';
import {
  ENERGY_PER_SESSION,
  ENERGY_PER_STAR,
  type Habit,
  playDailyPass,
  playRosePass,
  ROSE_DAYS,
  type Season,
} from './simulation/seasons';
import { mean, tables } from './simulation/world';

const { values } = parseArgs({
  options: {
    players: { type: 'string', default: '200' },
    level: { type: 'string', default: '14' },
    roses: { type: 'string', default: '0.18' },
    pairs: { type: 'string', default: '0.9' },
  },
});
const [players, level] = [Number(values.players), Number(values.level)];
const energyUse = { roses: Number(values.roses), pairs: Number(values.pairs) };
const habits: Readonly<Record<string, Habit>> = {
  'five sessions': { sessions: () => 5, refill: 0.8 },
  casual: { sessions: (random) => (random() < 0.5 ? 2 : 3), refill: 0.3 },
  'once a day': { sessions: () => 1, refill: 0.1 },
};
const DAY = 86_400;
const BEGIN = 1_800_000_000;
/** Numbers for the league simulation: weeks, and simulated players of each kind. */
const [WEEKS, LEAGUE_PLAYERS] = [26, 20];

/** Returns a generator of random numbers. The same `player` gives the same numbers. */
function randomFor(player: number): () => number {
  let seed = player * 7919 + 1;
  return () => {
    seed = (1103515245 * seed + 12345) % 2147483648;
    return seed / 2147483648;
  };
}
const playRoses = (habit: Habit, player: number): Season => playRosePass(habit, level, randomFor(player), energyUse);

printPass('Rose pass', ROSE_DAYS, playRoses);
printPass('Daily tasks', SEASON_DAYS, (habit, player) => playDailyPass(habit, level, randomFor(player)));
printRoseRanking();
printLeague();

function printPass(name: string, length: number, play: (habit: Habit, player: number) => Season): void {
  console.log(`\n${name}, ${length} days, players of level ${level}`);
  for (const [title, habit] of Object.entries(habits)) {
    const seasons = Array.from({ length: players }, (_, player) => play(habit, player));
    const top = seasons[0]?.top ?? 0;
    const full = seasons.map(({ days }) => days.findIndex((reached) => reached >= top) + 1).filter((day) => day > 0);
    const orders = mean(seasons.map((season) => season.orders / length));
    const points = mean(seasons.map((season) => season.points / length));
    console.log(
      `  ${title.padEnd(14)}${points.toFixed(0).padStart(4)} points a day, ` +
        `${mean(seasons.map(({ days }) => days.at(-1) ?? 0)).toFixed(1)} of ${top} levels, ` +
        (full.length > players / 2 ? `full on day ${mean(full).toFixed(1)}` : 'never full') +
        (orders ? `, ${orders.toFixed(1)} rose orders a day` : ''),
    );
  }
}

function placeOf(people: readonly Rival[], end: number, points: number): number {
  return 1 + rankingAt(people, end).filter(({ value }) => value > points).length;
}

function printRoseRanking(): void {
  console.log('\nRanking of the rose pass, groups of 30');
  const track = Math.max(
    ...tables.battlePasss.filter(({ pointLoop }) => pointLoop !== '1').map(({ bpPoint }) => number(bpPoint)),
  );
  const end = BEGIN + ROSE_DAYS * DAY;
  for (const [title, habit] of Object.entries(habits)) {
    const places = Array.from({ length: 60 }, (_, player) => {
      const people = makeRivals({ seed: `2601:${player}`, begin: BEGIN, end, ...paceOfPass(track) });
      return placeOf(people, end, playRoses(habit, player).points);
    });
    console.log(`  ${title.padEnd(14)}place ${mean(places).toFixed(1)}, best ${Math.min(...places)}`);
  }
}

/** Prints the results of half a year in the league, for each kind of player. */
function printLeague(): void {
  console.log(`\nLeague, ${WEEKS} weeks from grade 1`);
  for (const [title, habit] of Object.entries(habits)) {
    const all = Array.from({ length: LEAGUE_PLAYERS }, (_, player) => climb(habit, player));
    const grade = mean(all.map((each) => each.grade));
    const later = all.flatMap(({ places }) => places.slice(WEEKS / 2));
    const wins = all.flatMap(({ places }) => places).filter((place) => place === 1).length / LEAGUE_PLAYERS;
    console.log(
      `  ${title.padEnd(14)}grade ${grade.toFixed(1)}, mean place there ${mean(later).toFixed(1)}, first in ${wins} weeks`,
    );
  }
}

function climb(habit: Habit, player: number): { readonly grade: number; readonly places: readonly number[] } {
  const random = randomFor(player);
  const places: number[] = [];
  let [grade, usual] = [1, 0];
  for (let week = 0; week < WEEKS; week++) {
    const row = tables.rankActivityGrades[grade - 1];
    const begin = BEGIN + week * 7 * DAY;
    const end = begin + 7 * DAY;
    const seed = `league:${player}:${week}`;
    const [best, middle] = [number(row?.robotTarget), number(row?.robotExpect)];
    const people = makeRivals({ seed, count: GROUP_SIZE - 1, begin, end, best, middle, usual });
    usual = starsOfAWeek(habit, random);
    const place = placeOf(people, end, usual);
    places.push(place);
    if (place <= number(row?.changeLevel)) grade++;
    else if (place > GROUP_SIZE - number(row?.mostChange)) grade--;
  }
  return { grade, places };
}

function starsOfAWeek({ sessions }: Habit, random: () => number): number {
  let energy = 0;
  for (let day = 0; day < 7; day++) energy += sessions(random) * ENERGY_PER_SESSION * (0.85 + random() * 0.3);
  return energy / ENERGY_PER_STAR;
}
