// People play the same 30 days: one pays nothing, one buys a month card, one buys whatever is offered.
// Besides the store they have what passes, rankings and cards give to everybody.
//   npx tsx content/spenders.ts     --days 30 --players 4 --seed 1; a minute of work. Ends with 1 when somebody is too fast
import { parseArgs } from 'node:util';
import { START_OF_SESSIONS } from './simulation/Player';
import { mean } from './simulation/world';
import { Guest, PURSE } from './spending/Guest';
import { PAYING_AT_MOST, type Person, people } from './spending/people';
import { takePrizes } from './spending/prizes';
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

/** The same days for each of them. */
function live(guest: Guest): Guest {
  const begun = new Map<string, number>();
  const { store, events, minutes } = guest.habits;
  for (let day = 0; day < days; day++)
    for (const [i, hour] of START_OF_SESSIONS.entries()) {
      const start = day * DAY + hour * HOUR;
      if (start > guest.now) guest.pass(start - guest.now, false);
      if (i === 0) {
        guest.refillsToday = 0;
        guest.videosToday = 0;
        if (events) takePrizes(guest, day, begun);
        if (store) visitStore(guest, day);
      }
      if (store && (i === 0 || i === 2)) takeFreeCoins(guest);
      guest.session(minutes);
      useFund(guest);
      spend(guest);
    }
  return guest;
}

interface Group {
  readonly name: string;
  readonly person: Person;
  readonly guests: readonly Guest[];
}
const groups: readonly Group[] = Object.entries(people).map(([name, person]) => ({
  name,
  person,
  guests: Array.from({ length: players }, (_, i) => live(new Guest((i + seed) * 104_729, person))),
}));
const pace = (guests: readonly Guest[]): number => mean(guests.map((guest) => guest.total('stars')));
const levelOn = (day: number) => (guest: Guest) =>
  guest.stories.findLast(({ from }) => from < (day + 0.33) * DAY)?.level ?? 1;

const NAME = 28;
const COLUMNS: readonly (readonly [title: string, digits: number, of: (guest: Guest) => number])[] = [
  ['yuan', 0, ({ paid }) => paid],
  ['level on day 3', 0, levelOn(3)],
  ['  10', 0, levelOn(10)],
  ['  20', 0, levelOn(20)],
  ['  30', 0, levelOn(30)],
  ['energy/day', 0, (guest) => guest.total('energy') / days],
  ['refills/day', 1, ({ refills }) => refills / days],
  ['stars', 0, (guest) => guest.total('stars')],
  ['play min/day', 0, ({ played }) => played / 60 / days],
];

console.log(`${days} days, mean of ${players}\n`);
console.log(`${''.padEnd(NAME)}${COLUMNS.map(([title]) => title).join('  ')}  as fast as`);
const faults: string[] = [];
for (const { name, person, guests } of groups) {
  const { beside, most = PAYING_AT_MOST } = person;
  const other = groups.find((group) => group.name === beside);
  const ratio = other ? pace(guests) / pace(other.guests) : 1;
  if (ratio > most) faults.push(`"${name}" runs away from "${beside}"`);
  const cells = COLUMNS.map(([title, digits, of]) => mean(guests.map(of)).toFixed(digits).padStart(title.length));
  console.log(name.padEnd(NAME) + cells.join('  ') + (beside ? `  ${ratio.toFixed(2)} ${beside}` : ''));
}

console.log('\nA day brings (energy / diamonds / coins)');
for (const { name, guests } of groups.slice(1)) {
  const sources = [...new Set(guests.flatMap(({ income }) => Object.keys(income)))];
  const told = sources.map((source) => {
    const amounts = PURSE.map((what) => mean(guests.map(({ income }) => income[source]?.[what] ?? 0)) / days);
    return `${source} ${amounts.map((amount) => amount.toFixed(0)).join('/')}`;
  });
  console.log(`  ${name}: ${told.join(', ')}`);
}
console.log(`\n${faults.join('\n') || 'Nobody is left behind.'}`);
process.exitCode = faults.length ? 1 : 0;
