import { appendFileSync, existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import v8 from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { numbers } from '#board/testing/RulesPlay';
import { PropType } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { EnActivityType, type UserData, UserResourceDataSchema } from '#schema/pb';
import type { Grant } from '#server/accounts/Account';
import type { AccountStore } from '#server/accounts/AccountStore';
import { readPart } from '#server/save/readPart';
import { Part } from '#server/save/SaveChange';
import type { SaveParts } from '#server/save/saveParts';
import { readConfig } from '#tools/schema/packConfig';
import { openEvents } from '../openEvents';
import { TABLES } from '../players/grownSave';
import { wishedPlayer } from '../players/wishes';
import { playedEvents } from '../soak/eventPlays';
import { climbing, type Sample } from '../soak/gauges';
import type { Amounts } from './Books';
import type { Memory } from './Curious';
import { Household } from './Household';
import { LIVES, Life } from './Life';

const LONG = process.env.SOAK_DAYS !== undefined;
const DAYS = Number(process.env.SOAK_DAYS ?? 1);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** The day of the calendar on which it begins. */
const FROM = Number(process.env.SOAK_FROM || 0);
const LIFE = LIVES[process.env.SOAK_LIFE as keyof typeof LIVES];
const PAYS = LIFE?.pays ?? process.env.SOAK_PAYS === '1';
const LEVEL = process.env.SOAK_LEVEL || '18';
/** Where every tap is written down, with the errors that followed. */
const TRACE = process.env.SOAK_TRACE;
const HOUR = 3600;
/** When somebody looks in: on the way to work, at noon, in the evening. Hours of the day in UTC+8. */
const VISITS = LIFE?.visits ?? (LONG ? [8, 12.5, 21] : [8, 21]);
/** Seconds. */
const LENGTH = LIFE?.length ?? (LONG ? [360, 480] : [40, 60]);
/** Rests without energy, until the visit is over. */
const TIRED = 12;
/** Who buys does so at every third till that he stands at. */
const BUYS = 1 / 3;
/** The same warning may come so often in a visit. */
const WARNINGS = 10;
/** Windows stay for the next time; who opens more of them has more. */
const SLACK: Sample = { save: 1.25, nodes: 1.4, listeners: 1.4, heapMB: 1.4 };
/** Days in which something that climbs can be told from chance. */
const ENOUGH = 6;
/** What waits for a place, and what stands in the rooms, grows with the player; no other part may by more than this. */
const PARTS: Sample = new Proxy({}, { get: (_, part) => (part === '5' || part === '11' ? 2 : 1.5) });
/** Days until the calendar of live events comes round, and one of its beginnings. */
const [ROUND, CALENDAR] = [56 * 24 * HOUR, Date.UTC(2026, 0, 4, 16) / 1000];

/** The pass that always runs. */
const GARDEN = EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD;

let folder: string;
let household: Household;
let held: Amounts;
/** As they lay when the page was closed. */
let items: Amounts | undefined;
/** In the ledger until then; the first visit also brings what the played save had gained before. */
let booked: Amounts | undefined;
const { levels, mergeItems } = readConfig([TABLES]);
const { random } = Math;

beforeAll(async () => {
  Math.random = numbers(SEED);
  folder = mkdtempSync(join(tmpdir(), 'month-'));
  const played = await wishedPlayer({ level: LEVEL, guides: 'done' });
  held = resourcesOf(played ?? new Map());
  // The save was played until now, and the month begins with the calendar.
  const now = Date.now() / 1000;
  const start = now + ROUND - ((now - CALENDAR) % ROUND) + FROM * 24 * HOUR;
  household = new Household(folder, { played, playMoney: true, start: start * 1000 });
  watchGrants(household.server.accounts);
  await household.server.start();
  // A single day would meet few of them.
  if (!LONG) household.server.controls.setEvents(openEvents([...playedEvents, GARDEN].join(), start) ?? []);
}, 300_000);

afterAll(async () => {
  Math.random = random;
  await household.server.stop();
  rmSync(folder, { recursive: true });
});

const resourcesOf = (save: SaveParts): Amounts => {
  const { resMap } = readPart(save, Part.Resources, UserResourceDataSchema);
  return Object.fromEntries(resMap.map(({ type = 0, value = 0 }) => [ResourceType[type], value]));
};

/** How many of each item lie on the board, in the warehouse and among what waits for a place. */
function itemsIn(save: object): Amounts {
  const { boardData, propertyData } = save as UserData;
  const items: Record<string, number> = {};
  const add = (id = '', count = 1) => {
    if (id) items[id] = (items[id] ?? 0) + count;
  };
  for (const { item } of boardData?.grids ?? []) add(item?.id);
  for (const { item } of propertyData?.warehouseGrids ?? []) add(item?.id);
  for (const { itemId, count } of propertyData?.unclaimedDatas ?? []) add(itemId, count);
  return items;
}

const differences = (what: string, before: Amounts, after: Amounts): string[] =>
  [...new Set([...Object.keys(before), ...Object.keys(after)])].flatMap((id) => {
    const [had = 0, has = 0] = [before[id], after[id]];
    return had === has ? [] : [`${what} ${id}: ${had} became ${has}`];
  });

/** A bubble that bursts meanwhile leaves this. */
const LEFTOVER = '10215';
const withoutBurst = (before: Amounts, after: Amounts): Amounts => {
  const { [LEFTOVER]: had = 0 } = before;
  const { [LEFTOVER]: has = 0, ...others } = after;
  return { ...others, [LEFTOVER]: Math.min(had, has) };
};

/** Lanterns, lamps and fish lie on the board only while their event is played. */
const GUESTS = ['20050', '20049', '20039'];
const guests = mergeItems.filter(({ ownchain }) => GUESTS.includes(ownchain)).map(({ id }) => id);
const withoutGone = (before: Amounts, after: Amounts): Amounts =>
  Object.fromEntries(Object.entries(before).filter(([id]) => after[id] || !guests.includes(id)));

/** A level that was due when the page was closed comes with the next one, and its gifts with it. */
let level = 0;
const withGifts = (before: Amounts, reached: number): Amounts => {
  const items: Record<string, number> = { ...before };
  const gifts = levels.filter(({ id }) => level > 0 && Number(id) >= level && Number(id) < reached);
  for (const id of gifts.flatMap(({ reward }) => reward.split(','))) items[id] = (items[id] ?? 0) + 1;
  return items;
};

const ledgerOf = (uid: string): string => join(folder, 'accounts', `${uid}.ledger.tsv`);

/** What the server's ledger says the player has gained, of the things that it lists in full. */
function ledger(uid: string): Amounts {
  const file = ledgerOf(uid);
  const rows = existsSync(file) ? readFileSync(file, 'utf8').trim().split('\n') : [];
  const sums: Record<string, number> = { Star: 0, Diamond: 0 };
  for (const row of rows) {
    const [, , kind, id, , change] = row.split('\t');
    const name = ResourceType[Number(id)] ?? '';
    if (Number(kind) === PropType.RESOURCE && name in sums) sums[name] = (sums[name] ?? 0) + Number(change);
  }
  return sums;
}

/** What the server itself has put into the save since the last visit. */
let granted: Record<string, number> = {};

function watchGrants(accounts: AccountStore): void {
  const keep = accounts.keep.bind(accounts);
  const seen = new WeakSet<Grant>();
  accounts.keep = (account, ...others) => {
    let { grant, parts: after } = account.save;
    for (; grant && !seen.has(grant); grant = grant.earlier) {
      seen.add(grant);
      const before = new Map([...after, ...grant.before]);
      const [now, had] = [resourcesOf(after), resourcesOf(before)];
      for (const name of Object.keys(now)) granted[name] = (granted[name] ?? 0) + (now[name] ?? 0) - (had[name] ?? 0);
      after = before;
    }
    return keep(account, ...others);
  };
}

/** Each page loads its own modules, as a browser does. */
async function openPage() {
  vi.resetModules();
  const [{ readParts, Session }, { Evening }, { Curious }, { Books }, { openButtons }, plays, gauges] =
    await Promise.all([
      import('./Session'),
      import('./Evening'),
      import('./Curious'),
      import('./Books'),
      import('./look'),
      import('../soak/eventPlays'),
      import('../soak/gauges'),
    ]);
  const books = new Books();
  const session = new Session(household);
  await session.open();
  return { readParts, session, books, heldNow: Books.held, Evening, Curious, openButtons, ...plays, ...gauges };
}

v8.setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;
function heap(): number {
  if (LONG) collectGarbage();
  return Math.round(process.memoryUsage().heapUsed / 2 ** 20);
}

/** Sleeps, or works, until the next visit. */
function waitUntil(time: number): void {
  household.clock.forward(Math.max(0, time - household.clock.now()));
}

function trace(name: string, file: string, { session, openButtons }: Awaited<ReturnType<typeof openPage>>): void {
  const { tap } = session;
  let errors = 0;
  appendFileSync(file, `\n${name}\n`);
  session.tap = async (place) => {
    const button = openButtons().findLast(({ x, y }) => x === place.x && y === place.y);
    const { error = [] } = session.logged;
    const what = `${session.played.toFixed(0)} ${button?.path ?? `${place.x}, ${place.y}`}${button?.glows ? ' *' : ''}`;
    appendFileSync(file, `${[...error.slice(errors), what].join('\n')}\n`);
    errors = error.length;
    await tap.call(session, place);
  };
}

const memory: Memory = new Map();
const life = new Life();
let player = '';

async function visit(name: string, length: number) {
  const page = await openPage();
  const { session, books } = page;
  const expected = items && withGifts(items, session.save.level);
  const found = itemsIn(session.parts);
  const back = expected
    ? differences('While the page was closed, item', withoutGone(expected, found), withoutBurst(expected, found))
    : [];
  // Who is out of energy looks around for a while, and leaves.
  let rests = 0;
  session.rest = async () => {
    rests++;
    await session.wait(3);
  };
  if (TRACE) trace(name, TRACE, page);
  const evening = new page.Evening(session);
  const curious = new page.Curious(session, page.openButtons, memory, () => PAYS && Math.random() < BUYS);
  while (session.played < length && rests < TIRED) {
    if (!(await curious.act())) await evening.act();
  }
  life.visited(await page.playOpenEvents(session));
  const complaints = new page.Complaints();
  const { warn = [], error = [] } = session.logged;
  for (const line of warn) complaints.hear(line);
  const { uid } = session;
  player = uid;
  const parts = await session.upload();
  const faults = [
    ...error,
    ...complaints.moreThan(WARNINGS),
    ...curious.stuck,
    ...books.unexplained(held, granted),
    ...back,
  ];
  held = page.heldNow();
  granted = {};
  const sample: Sample = { ...page.countWorld(session.save), level: session.save.level, heapMB: heap() };
  level = session.save.level;
  await session.close();
  items = itemsIn(parts);
  const entries = ledger(uid);
  if (booked) {
    const { gained, unlogged } = books;
    const logged = (name: string) => (gained[name] ?? 0) - (unlogged[name] ?? 0) + (booked?.[name] ?? 0);
    const expected = { Star: logged('Star'), Diamond: logged('Diamond') };
    faults.push(...differences('The ledger of', expected, entries));
  }
  booked = entries;
  const stored = household.server.accounts.find(uid)?.save.parts ?? new Map();
  try {
    expect(page.readParts(stored), 'on the server').toEqual(parts);
  } catch (error) {
    faults.push(String(error));
  }
  const sizes = Object.fromEntries([...stored].map(([no, bytes]) => [no, bytes.length]));
  if (LONG) console.log([name, JSON.stringify({ ...evening.done, ...curious.seen }), ...faults].join('\n'));
  return { faults: faults.map((fault) => `${name}: ${fault}`), sample, sizes };
}

test('a month of short visits: everything is accounted for, and nothing piles up', {
  timeout: 4 * HOUR * 1000,
}, async () => {
  const start = household.clock.now();
  const faults: string[] = [];
  const samples: Sample[] = [];
  const parts: Sample[] = [];
  for (let day = 0; day < DAYS; day++) {
    for (const hour of VISITS) {
      waitUntil(start + (day * 24 + hour) * HOUR * 1000);
      const [least = 0, most = 0] = LENGTH;
      const now = await visit(`Day ${day + 1}, ${hour} h`, least + Math.random() * (most - least));
      faults.push(...now.faults);
      samples.push(now.sample);
      parts.push(now.sizes);
    }
  }
  if (LONG) {
    life.tell(ledgerOf(player));
    console.table(samples);
    console.table(parts.filter((_, visit) => visit % VISITS.length === 0));
  }
  if (DAYS >= ENOUGH) {
    faults.push(...climbing(samples, SLACK), ...climbing(parts, PARTS).map((part) => `part ${part} of the save`));
  }
  expect(faults).toEqual([]);
});
