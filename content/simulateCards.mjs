#!/usr/bin/env node
// Players of a whole season open card boxes by the tables: how far do the albums come?
//   npx tsx content/simulateCards.mjs     --days 28 --players 2000 --seed 1
import { list, readTables } from './loadTables.ts';

const arg = (name, other) => {
  const i = process.argv.indexOf(`--${name}`);
  return i < 0 ? other : Number(process.argv[i + 1]) || other;
};
const DAYS = arg('days', 28);
const PLAYERS = arg('players', 2000);
let seed = arg('seed', 1) * 7919;
const random = () => {
  seed = (seed * 16807) % 2147483647;
  return seed / 2147483647;
};

const t = readTables();
const number = (row, key) => Number(row[key]) || 0;
const season = t.seasonCardGroups[0].matchId;
const oddsOf = (item, id = '') =>
  list(t.cardBoxs.find((row) => row.itemId === item && row.seasonId === id).dropProb).map(Number);
const byLevel = (rows) => [1, 2, 3, 4, 5].map((level) => rows.filter((row) => number(row, 'level') === level));

/** One of the entries, by weights. */
function pick(weights) {
  let at = random() * weights.reduce((sum, weight) => sum + weight, 0);
  return Math.max(
    0,
    weights.findIndex((weight) => {
      at -= weight;
      return at < 0;
    }),
  );
}

/** What somebody does on a day. Boxes are means; luck decides about the part below one. */
const habits = {
  'free, plays daily': { season: 1.5, small: 1.8, main: 2.4, wishes: true },
  'free, without wishes': { season: 1.5, small: 1.8, main: 2.4, wishes: false },
  'free, every other day': { season: 0.8, small: 0.8, main: 1.2, wishes: true },
  'with the season pass': { season: 1.9, small: 1.8, main: 2.4, wishes: true, sure: [3, 4, 5] },
};

class Album {
  constructor(groups, cards, usual) {
    this.groups = groups.map(({ id }) => cards.filter((row) => row.groupId === id));
    this.levels = byLevel(cards);
    this.usual = usual;
    this.counts = new Map(cards.map((row) => [row, 0]));
    this.luck = 0;
    this.drawn = 0;
    this.fresh = 0;
    this.wishes = 0;
    this.granted = 0;
  }

  add(row) {
    this.drawn++;
    if (!this.counts.get(row)) this.fresh++;
    this.counts.set(row, this.counts.get(row) + 1);
  }

  open(odds) {
    const rows = this.levels[pick(odds.map((weight, i) => (this.levels[i].length ? weight : 0)))];
    // Among cards of the same stars a missing one counts double: the server does the same.
    this.add(rows[pick(rows.map((row) => (this.counts.get(row) ? 1 : 2)))]);
  }

  get full() {
    return this.groups.filter((rows) => rows.every((row) => this.counts.get(row))).length;
  }

  /** Three spare cards, the cheapest first, for one that its group lacks most. */
  wish(odds) {
    const spare = this.levels.flat().flatMap((row) => Array(Math.max(0, this.counts.get(row) - 1)).fill(row));
    const lacking = this.groups
      .map((rows) => rows.filter((row) => !this.counts.get(row)))
      .filter((rows) => rows.length)
      .sort((a, b) => a.length - b.length);
    if (spare.length < 3 || !lacking.length) return false;
    const target = lacking[0].sort((a, b) => number(a, 'level') - number(b, 'level'))[0];
    const given = spare.slice(0, 3);
    for (const row of given) this.counts.set(row, this.counts.get(row) - 1);
    this.wishes++;
    const chance = number(t.wishCards[number(target, 'level') - 1], 'weight') + this.luck / 2;
    if (this.luck >= 100 || random() * 100 < chance) {
      this.luck = 0;
      this.granted++;
      this.add(target);
    } else {
      this.luck = Math.min(100, this.luck + 4 + given.reduce((sum, row) => sum + number(row, 'level'), 0));
      this.open(odds);
    }
    return true;
  }
}

function play({ season: usual, small, wishes, sure = [] }) {
  const cards = t.seasoncards.filter(({ groupId }) =>
    t.seasonCardGroups.some((row) => row.id === groupId && row.matchId === season),
  );
  const album = new Album(
    t.seasonCardGroups.filter(({ matchId }) => matchId === season),
    cards,
  );
  const [large, little] = [oddsOf('10248', season), oddsOf('10290', season)];
  for (let day = 0; day < DAYS; day++) {
    for (let i = 0; i < Math.floor(usual + random()); i++) album.open(large);
    for (let i = 0; i < Math.floor(small + random()); i++) album.open(little);
    // Wishes are for the second half, when spares have gathered; one a day.
    if (wishes && day > DAYS / 3) album.wish(little);
  }
  for (const level of sure) {
    const rows = album.levels[level - 1];
    album.add(rows[Math.floor(random() * rows.length)]);
  }
  const diamonds = album.groups.reduce((sum, rows) => {
    const done = rows.every((row) => album.counts.get(row));
    return (
      sum +
      rows.reduce((all, row) => all + Math.max(0, album.counts.get(row) - (done ? 1 : 0)) * number(row, 'salePrice'), 0)
    );
  }, 0);
  return { album, diamonds };
}

/** Days until a main album is full, all its groups being open. */
function mainDays(id, { main }) {
  const groups = t.mainCardGroups.filter(({ matchId }) => matchId === id);
  const ids = new Set(groups.map((row) => row.id));
  const album = new Album(
    groups,
    t.maincards.filter(({ groupId }) => ids.has(groupId)),
  );
  const odds = oddsOf('10245');
  let day = 0;
  for (; album.full < groups.length && day < 400; day++) {
    for (let i = 0; i < Math.floor(main + random()); i++) album.open(odds);
    if (day > 10 && day % 2) album.wish(odds);
  }
  return day;
}

const mean = (values) => values.reduce((sum, value) => sum + value, 0) / values.length;
const share = (values, test) => `${Math.round((100 * values.filter(test).length) / values.length)} %`;
console.log(`Season ${season}, ${DAYS} days, ${PLAYERS} players each`);
for (const [name, habit] of Object.entries(habits)) {
  const ends = Array.from({ length: PLAYERS }, () => play(habit));
  const full = ends.map(({ album }) => album.full);
  const of = (key) => mean(ends.map(({ album }) => album[key]));
  console.log(
    `${name.padEnd(24)} groups ${mean(full).toFixed(1)} of ${ends[0].album.groups.length}`,
    `(4 or more ${share(full, (n) => n >= 4)}, all ${share(full, (n) => n === ends[0].album.groups.length)})`,
    `cards ${of('drawn').toFixed(0)}, new ${of('fresh').toFixed(0)}`,
    `wishes ${of('wishes').toFixed(0)}, granted ${of('granted').toFixed(1)}, diamonds at the end ${mean(ends.map((end) => end.diamonds)).toFixed(0)}`,
  );
}
for (const id of new Set(t.mainCardGroups.map(({ matchId }) => matchId))) {
  const days = Array.from({ length: 200 }, () => mainDays(id, habits['free, plays daily']));
  console.log(`Main album ${id}: full after ${mean(days).toFixed(0)} days`);
}
