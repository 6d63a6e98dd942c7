// Simulates players who open card boxes for a season, and prints how full their albums are.
//   npx tsx content/simulateCards.ts     --days 28 --players 2000 --seed 1
import { parseArgs } from 'node:util';
import { list } from './loadTables';
import { Album } from './simulation/Album';
import { mean, tables } from './simulation/world';

const { values } = parseArgs({
  options: {
    days: { type: 'string', default: '28' },
    players: { type: 'string', default: '2000' },
    seed: { type: 'string', default: '1' },
  },
});
const [days, players] = [Number(values.days), Number(values.players)];
let seed = Number(values.seed) * 7919;
const random = (): number => {
  seed = (seed * 16807) % 2147483647;
  return seed / 2147483647;
};

/** Item ids of the card boxes: for the main album, and the large and the small one for the season album. */
const BOX_ITEMS = { main: '10245', large: '10248', small: '10290' };
const season = tables.seasonCardGroups[0]?.matchId ?? '';
const oddsOf = (item: string, seasonId = ''): readonly number[] =>
  list(tables.cardBoxs.find((row) => row.itemId === item && row.seasonId === seasonId)?.dropProb).map(Number);

/**
 * How a simulated player collects cards. The numbers of boxes are averages for each day, so 1.5 means one or two boxes.
 */
interface Habit {
  readonly large: number;
  readonly small: number;
  readonly main: number;
  readonly wishes: boolean;
  /** Number of stars of each card that the player buys in a season. */
  readonly boughtCards?: readonly number[];
}
const DAILY: Habit = { large: 1.5, small: 1.8, main: 2.4, wishes: true };
const habits: Readonly<Record<string, Habit>> = {
  'free, plays daily': DAILY,
  'free, without wishes': { ...DAILY, wishes: false },
  'free, every other day': { large: 0.8, small: 0.8, main: 1.2, wishes: true },
  'with the season pass': { ...DAILY, large: 1.9, boughtCards: [3, 4, 5] },
};

function openSome(album: Album, boxes: number, odds: readonly number[]): void {
  for (let i = 0; i < Math.floor(boxes + random()); i++) album.open(odds);
}

function play({ large, small, wishes, boughtCards = [] }: Habit): Album {
  const groups = tables.seasonCardGroups.filter(({ matchId }) => matchId === season).map(({ id }) => id);
  const album = new Album(groups, tables.seasoncards, random);
  for (let day = 0; day < days; day++) {
    openSome(album, large, oddsOf(BOX_ITEMS.large, season));
    openSome(album, small, oddsOf(BOX_ITEMS.small, season));
    // After a third of the season, the player makes a wish each day if possible: three spare cards for a chance to get
    // a missing one.
    if (wishes && day > days / 3) album.wish(oddsOf(BOX_ITEMS.small, season));
  }
  for (const stars of boughtCards) album.addAny(stars);
  return album;
}

/**
 * Returns the diamonds for selling cards at the end of the season: only the spare cards of full groups, but all cards
 * of other groups.
 */
function diamondsOf(album: Album): number {
  const sell = (cards: Album['groups'][number]) => {
    const kept = cards.every(({ count }) => count) ? 1 : 0;
    return cards.reduce((sum, { row, count }) => sum + Math.max(0, count - kept) * row.salePrice, 0);
  };
  return album.groups.reduce((sum, cards) => sum + sell(cards), 0);
}

/** Simulates how many days it takes to fill a main album whose groups are all open. */
function mainDays(id: string): number {
  const groups = tables.mainCardGroups.filter(({ matchId }) => matchId === id).map((row) => row.id);
  const album = new Album(groups, tables.maincards, random);
  const odds = oddsOf(BOX_ITEMS.main);
  let day = 0;
  for (; album.full < groups.length && day < 400; day++) {
    openSome(album, DAILY.main, odds);
    if (day > 10 && day % 2) album.wish(odds);
  }
  return day;
}

console.log(`Season ${season}, ${days} days, ${players} players each`);
for (const [name, habit] of Object.entries(habits)) {
  const albums = Array.from({ length: players }, () => play(habit));
  const groups = albums[0]?.groups.length ?? 0;
  const share = (least: number) =>
    `${Math.round((100 * albums.filter(({ full }) => full >= least).length) / albums.length)} %`;
  const of = (key: 'full' | 'drawn' | 'newCards' | 'wishes' | 'granted') => mean(albums.map((album) => album[key]));
  console.log(
    `${name.padEnd(24)} groups ${of('full').toFixed(1)} of ${groups} (4 or more ${share(4)}, all ${share(groups)})`,
    `cards ${of('drawn').toFixed(0)}, new ${of('newCards').toFixed(0)}`,
    `wishes ${of('wishes').toFixed(0)}, granted ${of('granted').toFixed(1)},`,
    `diamonds at the end ${mean(albums.map(diamondsOf)).toFixed(0)}`,
  );
}
for (const id of new Set(tables.mainCardGroups.map(({ matchId }) => matchId))) {
  const all = Array.from({ length: 200 }, () => mainDays(id));
  console.log(`Main album ${id}: full after ${mean(all).toFixed(0)} days`);
}
