// Simulates players of the main game, and prints how fast they progress.
//   npx tsx content/simulate.ts     --days 20 --players 10 --seed 1 --session 8
//   --session is the length of a session in minutes. Players have five sessions a day.
//   --log     also prints what one player does in the first evening
//   --json    prints only the orders and energy of each level, as JSON
import { parseArgs } from 'node:util';
import type { LevelStats } from './simulation/LevelStats';
import { Player, START_OF_SESSIONS } from './simulation/Player';
import { mean, tables, texts } from './simulation/world';

const { values } = parseArgs({
  options: {
    days: { type: 'string', default: '20' },
    players: { type: 'string', default: '10' },
    seed: { type: 'string', default: '1' },
    session: { type: 'string', default: '8' },
    log: { type: 'boolean', default: false },
    json: { type: 'boolean', default: false },
  },
});
const [days, players, seed, minutes] = [values.days, values.players, values.seed, values.session].map(Number) as [
  number,
  number,
  number,
  number,
];
const DAY = 86_400;
const seeds = Array.from({ length: players }, (_, i) => i + seed);
const live = (isCareless: boolean) =>
  seeds.map((each) => new Player(each * 104_729, false, isCareless).live(days, minutes));

if (values.json) printLevelsAsJson(live(false));
else {
  printFirstEvening();
  const careful = live(false);
  printLevels(careful);
  printRooms(careful);
  printOneVisitADay();
  printCareless(live(true), careful);
}

function daysOf({ from, to = from }: LevelStats): number {
  return (to - from) / DAY;
}

/** Prints the orders and energy of each finished level as JSON. */
function printLevelsAsJson(all: readonly Player[]): void {
  const levels = all.map(({ levelStats }) =>
    levelStats.filter(({ to }) => to).map(({ level, orders, energy }) => ({ level, orders, energy })),
  );
  console.log(JSON.stringify(levels));
}

/** Prints how far players come in one session of 90 minutes. */
function printFirstEvening(): void {
  console.log(`\nFirst evening, one sitting (minutes of play, mean of ${players})`);
  const evenings = seeds.map((each, i) => {
    const player = new Player(each * 7919, values.log && i === 0);
    player.spendTime(60);
    player.session(90);
    return player;
  });
  for (const [i, { name }] of (evenings[0]?.rooms ?? []).entries()) {
    const ends = evenings.flatMap(({ rooms }) => rooms[i]?.played ?? []);
    console.log(`  ${name} done: ${(mean(ends) / 60).toFixed(1)} min`);
  }
  const orders = mean(evenings.map(({ levelStats }) => levelStats.reduce((sum, stats) => sum + stats.orders, 0)));
  console.log(
    `  energy used up after ${mean(evenings.map(({ played }) => played / 60)).toFixed(0)} min,`,
    `level ${mean(evenings.map(({ level }) => level)).toFixed(1)}, ${orders.toFixed(0)} orders`,
  );
}

function printLevels(all: readonly Player[]): void {
  console.log(`\n${START_OF_SESSIONS.length} sessions of ${minutes} minutes a day, ${days} days, mean of ${players}`);
  const columns: readonly (readonly [
    title: string,
    digits: number,
    of: (levelStats: readonly LevelStats[]) => number,
  ])[] = [
    ['level', 0, ([stats]) => stats?.level ?? 0],
    ['from day', 1, (levelStats) => mean(levelStats.map(({ from }) => from / DAY)) + 0.67],
    ['takes days', 2, (levelStats) => mean(levelStats.map(daysOf))],
    ['(worst)', 2, (levelStats) => Math.max(...levelStats.map(daysOf))],
    ['play min', 1, (levelStats) => mean(levelStats.map(({ played, playedTo = 0 }) => (playedTo - played) / 60))],
    ['energy', 0, (levelStats) => mean(levelStats.map(({ energy }) => energy))],
    ['orders', 1, (levelStats) => mean(levelStats.map(({ orders }) => orders))],
    ['stars', 0, (levelStats) => mean(levelStats.map(({ stars }) => stars))],
    [
      'energy/star',
      1,
      (levelStats) => mean(levelStats.map(({ energy }) => energy)) / mean(levelStats.map(({ stars }) => stars)),
    ],
    ['free cells', 1, (levelStats) => mean(levelStats.flatMap(({ free }) => free))],
    ['(least)', 0, (levelStats) => Math.min(...levelStats.flatMap(({ free }) => free))],
    ['full', 1, (levelStats) => mean(levelStats.map(({ full }) => full))],
    ['sold', 1, (levelStats) => mean(levelStats.map(({ sold }) => sold))],
    ['open cells', 0, (levelStats) => mean(levelStats.map(({ open }) => open))],
  ];
  console.log(columns.map(([title]) => title).join('  '));
  for (let level = 1; level <= tables.levels.length; level++) {
    const levelStats = all.flatMap(
      (player) => player.levelStats.find((stats) => stats.level === level && stats.to) ?? [],
    );
    if (levelStats.length < players / 2) return;
    const cells = columns.map(([title, digits, of]) => of(levelStats).toFixed(digits).padStart(title.length));
    console.log(cells.join('  '));
  }
}

function printRooms(all: readonly Player[]): void {
  for (const [i, { name }] of (all[0]?.rooms ?? []).entries()) {
    const ends = all.flatMap(({ rooms }) => rooms[i] ?? []);
    const play = mean(ends.map(({ played }) => played / 60)).toFixed(0);
    console.log(`${name} done: ${play} min of play, day ${(mean(ends.map(({ now }) => now / DAY)) + 0.67).toFixed(1)}`);
  }
  const waitedSeconds = mean(
    all.map(({ levelStats }) => levelStats.reduce((sum, stats) => sum + stats.waitedSeconds, 0)),
  );
  const [first] = all;
  console.log('orders by kind', first?.handedIn, 'rounds', first?.orders.rounds);
  console.log(`waited for a refill: ${Math.floor(waitedSeconds / days)} s a day`);
}

/** Prints for each room how many visits a piece of furniture takes on average, with one session a day. */
function printOneVisitADay(): void {
  const visits = new Map<string, { visits: number; steps: number }>();
  for (const each of seeds) {
    const player = new Player(each * 7907);
    for (let day = 0; day < days * START_OF_SESSIONS.length && player.house.room; day++) {
      player.spendTime(Math.max(0, day * DAY + 20 * 3600 - player.now), false);
      const { room, steps } = player.house;
      player.session(minutes);
      const seen = visits.get(room.areaName) ?? { visits: 0, steps: 0 };
      visits.set(room.areaName, { visits: seen.visits + 1, steps: seen.steps + player.house.steps - steps });
    }
  }
  const pace = [...visits].map(([room, { visits: count, steps }]) => `${texts[room]} ${(count / steps).toFixed(1)}`);
  console.log(`One visit a day, visits for each piece built: ${pace.join(', ')}`);
}

/** Prints the progress of careless players, who tap any producer, merge late, and use up items that orders need. */
function printCareless(careless: readonly Player[], careful: readonly Player[]): void {
  const levelOf = (all: readonly Player[]) => mean(all.map(({ level }) => level)).toFixed(1);
  const sold = mean(careless.map(({ levelStats }) => levelStats.reduce((sum, stats) => sum + stats.sold, 0)));
  const stuck = [...careless, ...careful].reduce((sum, player) => sum + player.stuck, 0);
  console.log(
    `Careless players reach level ${levelOf(careless)} in ${days} days (careful ones ${levelOf(careful)}),`,
    `sell ${sold.toFixed(0)} items, stuck ${stuck} times`,
  );
  const early = careless.flatMap(({ levelStats }) => levelStats.filter(({ to, level }) => to && level < 15));
  console.log(`their longest level below 15: ${Math.max(...early.map(daysOf)).toFixed(1)} days`);
}
