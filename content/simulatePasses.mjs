#!/usr/bin/env node
// How far players come on the rose pass, on the daily tasks' pass and in the rankings; a few seconds of work.
//   npx tsx content/simulatePasses.mjs     --players 200 --level 14 (of the player when the season starts) --roses 0.18 --pairs 0.9
// Wanted: five sessions a day fill the free track two days before its end, a casual player gets two thirds of it.
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { list, readTables } from './loadTables.ts';
import { makeRivals, rankingAt } from './rivals.mjs';

const arg = (name, other) => {
  const i = process.argv.indexOf(`--${name}`);
  return i < 0 ? other : Number(process.argv[i + 1]);
};
const PLAYERS = arg('players', 200);
const ROSE_DAYS = 13,
  DAILY_DAYS = 28;
const ENERGY = 128; // of a session: a full store, gifts, what comes back meanwhile, now and then a refill
// Measured with bots that play a season (`npm run soak -- --season five`); the length of the rose pass hangs on them.
const FOR_ROSES = arg('roses', 0.18); // the share of it that goes into rose orders
const PAIRS = arg('pairs', 0.9); // roses that are merged first: two are worth three
const WORTH = 1.2; // what a point of energy makes, by the producers of these levels
const ENERGY_PER_STAR = 2.8;
/** What the best and the middle of a group collect, in free tracks. */
const BEST = 1.3,
  MIDDLE = 0.6;
const habits = {
  'five sessions': { sessions: () => 5, refill: 0.8 },
  casual: { sessions: (random) => (random() < 0.5 ? 2 : 3), refill: 0.3 },
  'once a day': { sessions: () => 1, refill: 0.1 },
};

const t = readTables();
const num = (row, column) => Number(row[column]) || 0;
const items = new Map(t.mergeItems.map((row) => [row.id, row]));

// what an order takes at each level, as the bot of the main game played it
const bot = fileURLToPath(new URL('simulate.mjs', import.meta.url));
const played = JSON.parse(
  execFileSync(process.execPath, ['--import', 'tsx', bot, '--json', '--players', '3', '--days', '12']),
).flat();
const energyOfAnOrder = (level) => {
  const rows = played.filter((row) => Math.abs(row.level - level) <= 1);
  return rows.reduce((sum, row) => sum + row.energy, 0) / rows.reduce((sum, row) => sum + row.orders, 0);
};

const randomFrom = (seed) => () => {
  seed = (1103515245 * seed + 12345) % 2147483648;
  return seed / 2147483648;
};
const levelAt = (rows, points) => rows.filter((row) => row.pointLoop !== '1' && num(row, 'bpPoint') <= points).length;

function rosePass({ sessions }, level, random) {
  const rows = t.battlePasss,
    perOrder = energyOfAnOrder(level);
  let points = 0,
    pot = 0,
    next = 0,
    done = 0;
  const days = [];
  for (let day = 0; day < ROSE_DAYS; day++) {
    for (let i = sessions(random); i > 0; i--) {
      let roses = ((1 - FOR_ROSES) * ENERGY) / perOrder;
      pot += FOR_ROSES * ENERGY;
      for (;;) {
        const order = t.snowtasks[next];
        const cost = list(order.taskItems).reduce((sum, id) => sum + 2 ** (num(items.get(id), 'lv') - 1), 0) / WORTH;
        if (cost > pot) break;
        pot -= cost;
        roses += num(order, 'taskBonus');
        done++;
        next = next < 9 ? next + 1 : Math.floor(random() * t.snowtasks.length);
      }
      points += roses * (1 + PAIRS / 2);
    }
    days.push(levelAt(rows, points));
  }
  return { days, points, done, top: levelAt(rows, Infinity) };
}

function dailyPass({ sessions, refill }, level, random) {
  const rows = t.mainLineBattlepasss,
    perOrder = energyOfAnOrder(level);
  let points = 0;
  const days = [];
  for (let day = 0; day < DAILY_DAYS; day++) {
    const energy = sessions(random) * ENERGY;
    // energy, stars, orders, diamonds; merges are about as many as things were made
    const did = [0, energy, energy / ENERGY_PER_STAR, energy / perOrder, random() < refill ? 10 : 0, 0, energy * 0.85];
    const passLevel = levelAt(rows, points);
    const details = [1, 2, 3, 4];
    details.splice(Math.floor(random() * 4), 1);
    let complete = 0;
    for (const detail of details) {
      const open = t.mainBpTasks.filter(
        (row) => row.taskType === '3' && num(row, 'taskDetail') === detail && num(row, 'taskLevel') <= passLevel,
      );
      for (const row of open.slice(-3)) {
        if (did[detail] < num(row, 'taskGoal')) continue;
        complete++;
        points += num(row, 'taskBonus');
      }
    }
    if (complete === 9)
      points += num(
        t.mainBpTasks.findLast((row) => row.taskType === '2' && num(row, 'taskLevel') < passLevel),
        'taskBonus',
      );
    points += Math.floor(energy / 130) * 10; // the task that comes again and again
    days.push(levelAt(rows, points));
  }
  return { days, points, top: levelAt(rows, Infinity) };
}

const mean = (values) => values.reduce((sum, value) => sum + value, 0) / values.length;
const level = arg('level', 14);
for (const [name, play, length] of [
  ['Rose pass', rosePass, ROSE_DAYS],
  ['Daily tasks', dailyPass, DAILY_DAYS],
]) {
  console.log(`\n${name}, ${length} days, players of level ${level}`);
  for (const [habit, how] of Object.entries(habits)) {
    const runs = Array.from({ length: PLAYERS }, (_, i) => play(how, level, randomFrom(i * 7919 + 1)));
    const { top } = runs[0];
    const full = runs.map((run) => run.days.findIndex((reached) => reached >= top) + 1);
    const finished = full.filter((day) => day > 0);
    console.log(
      `  ${habit.padEnd(14)}${mean(runs.map((run) => run.points / length))
        .toFixed(0)
        .padStart(4)} points a day, ` +
        `${mean(runs.map((run) => run.days.at(-1))).toFixed(1)} of ${top} levels, ` +
        (finished.length > PLAYERS / 2 ? `full on day ${mean(finished).toFixed(1)}` : 'never full') +
        (runs[0].done ? `, ${mean(runs.map((run) => run.done / length)).toFixed(1)} rose orders a day` : ''),
    );
  }
}

// Rankings against the neighbours. The league: where does a habit lead in half a year, and which places does it see there?
const WEEK = 7 * 86400;
const placeOf = (people, end, points) => 1 + rankingAt(people, end).filter(({ value }) => value > points).length;
const starsOfAWeek = (how, random) => {
  let energy = 0;
  for (let day = 0; day < 7; day++) energy += how.sessions(random) * ENERGY * (0.85 + random() * 0.3);
  return energy / ENERGY_PER_STAR;
};
console.log('\nRanking of the rose pass, groups of 30');
const track = Math.max(...t.battlePasss.filter((row) => row.pointLoop !== '1').map((row) => num(row, 'bpPoint')));
for (const [habit, how] of Object.entries(habits)) {
  const places = Array.from({ length: 60 }, (_, player) => {
    const { points } = rosePass(how, level, randomFrom(player * 7919 + 1));
    const begin = 1_800_000_000,
      end = begin + ROSE_DAYS * 86400;
    const people = makeRivals({ seed: `2601:${player}`, begin, end, best: track * BEST, middle: track * MIDDLE });
    return placeOf(people, end, points);
  });
  console.log(`  ${habit.padEnd(14)}place ${mean(places).toFixed(1)}, best ${Math.min(...places)}`);
}
console.log('\nLeague, 26 weeks from grade 1');
for (const [habit, how] of Object.entries(habits)) {
  const ends = [],
    places = [];
  let wins = 0;
  for (let player = 0; player < 20; player++) {
    const random = randomFrom(player * 7919 + 1);
    let grade = 1,
      usual = 0;
    for (let week = 0; week < 26; week++) {
      const row = t.rankActivityGrades[grade - 1],
        begin = 1_800_000_000 + week * WEEK;
      const [best, middle] = [num(row, 'robotTarget'), num(row, 'robotExpect')];
      const seed = `league:${player}:${week}`;
      const people = makeRivals({ seed, count: 11, begin, end: begin + WEEK, best, middle, usual });
      const stars = starsOfAWeek(how, random),
        place = placeOf(people, begin + WEEK, stars);
      if (week > 12) places.push(place);
      if (place === 1) wins++;
      if (place <= num(row, 'changeLevel')) grade++;
      else if (place > 12 - num(row, 'mostChange')) grade--;
      usual = stars;
    }
    ends.push(grade);
  }
  console.log(
    `  ${habit.padEnd(14)}grade ${mean(ends).toFixed(1)}, mean place there ${mean(places).toFixed(1)}, first in ${wins / 20} weeks`,
  );
}
