// Simulates players who pay nothing, some money or a lot, and compares their progress. Exits with 1 if a group
// progresses too fast.
//   npx tsx content/spenders.ts --days 30 --players 4 --seed 1
import { parseArgs } from 'node:util';
import { START_OF_SESSIONS } from './simulation/Player';
import { mean } from './simulation/world';
import { MAX_RATIO_PAYING, type Person, people } from './spending/people';
import { claimEventRewards } from './spending/prizes';
import { PURSE, StorePlayer } from './spending/StorePlayer';
import { spend, takeFreeCoins, useFund, visitStore } from './spending/store';

const { values } = parseArgs({
  options: {
    days: { type: 'string', default: '30' },
    players: { type: 'string', default: '4' },
    seed: { type: 'string', default: '1' },
  },
});
const [days, players, seed] = [Number(values.days), Number(values.players), Number(values.seed)];
const [HOUR, DAY] = [3600, 86_400];

/** Plays all days for one simulated player. */
function live(player: StorePlayer): StorePlayer {
  const energyAtStart = new Map<string, number>();
  const { store, events, minutes } = player.habits;
  for (let day = 0; day < days; day++)
    for (const [i, hour] of START_OF_SESSIONS.entries()) {
      const start = day * DAY + hour * HOUR;
      if (start > player.now) player.spendTime(start - player.now, false);
      if (i === 0) {
        player.refillsToday = 0;
        player.videosToday = 0;
        if (events) claimEventRewards(player, day, energyAtStart);
        if (store) visitStore(player, day);
      }
      if (store && (i === 0 || i === 2)) takeFreeCoins(player);
      player.session(minutes);
      useFund(player);
      spend(player);
    }
  return player;
}

interface Group {
  readonly name: string;
  readonly person: Person;
  readonly members: readonly StorePlayer[];
}
const groups: readonly Group[] = Object.entries(people).map(([name, person]) => ({
  name,
  person,
  members: Array.from({ length: players }, (_, i) => live(new StorePlayer((i + seed) * 104_729, person))),
}));
const pace = (members: readonly StorePlayer[]): number => mean(members.map((player) => player.total('stars')));
const levelOn = (day: number) => (player: StorePlayer) =>
  player.levelStats.findLast(({ from }) => from < (day + 0.33) * DAY)?.level ?? 1;

const NAME = 28;
const COLUMNS: readonly (readonly [title: string, digits: number, of: (player: StorePlayer) => number])[] = [
  ['yuan', 0, ({ paid }) => paid],
  ['level on day 3', 0, levelOn(3)],
  ['  10', 0, levelOn(10)],
  ['  20', 0, levelOn(20)],
  ['  30', 0, levelOn(30)],
  ['energy/day', 0, (player) => player.total('energy') / days],
  ['refills/day', 1, ({ refills }) => refills / days],
  ['stars', 0, (player) => player.total('stars')],
  ['play min/day', 0, ({ played }) => played / 60 / days],
];

console.log(`${days} days, mean of ${players}\n`);
console.log(`${''.padEnd(NAME)}${COLUMNS.map(([title]) => title).join('  ')}  as fast as`);
const faults: string[] = [];
for (const { name, person, members } of groups) {
  const { comparedWith, maxRatio = MAX_RATIO_PAYING } = person;
  const other = groups.find((group) => group.name === comparedWith);
  const ratio = other ? pace(members) / pace(other.members) : 1;
  if (ratio > maxRatio) faults.push(`"${name}" progresses too much faster than "${comparedWith}"`);
  const cells = COLUMNS.map(([title, digits, of]) => mean(members.map(of)).toFixed(digits).padStart(title.length));
  console.log(name.padEnd(NAME) + cells.join('  ') + (comparedWith ? `  ${ratio.toFixed(2)} ${comparedWith}` : ''));
}

console.log('\nA day brings (energy / diamonds / coins)');
for (const { name, members } of groups.slice(1)) {
  const sources = [...new Set(members.flatMap(({ income }) => Object.keys(income)))];
  const told = sources.map((source) => {
    const amounts = PURSE.map((what) => mean(members.map(({ income }) => income[source]?.[what] ?? 0)) / days);
    return `${source} ${amounts.map((amount) => amount.toFixed(0)).join('/')}`;
  });
  console.log(`  ${name}: ${told.join(', ')}`);
}
console.log(`\n${faults.join('\n') || 'All groups are within their limits.'}`);
process.exitCode = faults.length ? 1 : 0;
