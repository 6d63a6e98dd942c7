import { appendFileSync, existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import v8 from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { PropType } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { EnActivityType } from '#schema/pb';
import type { SaveParts } from '#server/save/saveParts';
import { openEvents } from '../openEvents';
import { wishedPlayer } from '../players/playerOptions';
import { playedEvents } from '../soak/eventPlays';
import { climbing, hasSettled, type Sample } from '../soak/growthChecks';
import type { Ways } from './ButtonTour';
import { LIVES, Life } from './CalendarReport';
import { Cuts } from './ConnectionFailures';
import type { Memory } from './ExploringBot';
import { Household } from './GameEnvironment';
import type { Amounts, Sums } from './ResourceCounter';
import { Grants, resourcesOf } from './ServerGrants';
import { changedMeanwhile, differences, itemsIn, type Left, missedByWhoStays, unequal } from './saveDifferences';

const LONG = process.env.SOAK_DAYS !== undefined;
const DAYS = Number(process.env.SOAK_DAYS ?? 1);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** The day of the calendar on which it begins. */
const FROM = Number(process.env.SOAK_FROM || 0);
const LIFE = LIVES[process.env.SOAK_LIFE as keyof typeof LIVES];
const PAYS = LIFE?.pays ?? process.env.SOAK_PAYS === '1';
const LEVEL = process.env.SOAK_LEVEL || '18';
/** The line is cut now and then, answers get lost, pages end in the middle of something, and midnight comes meanwhile. */
const CUTS = process.env.SOAK_CUTS === '1';
/** Where every tap is written down, with the errors that followed. */
const TRACE = process.env.SOAK_TRACE;
const HOUR = 3600;
const BEFORE_MIDNIGHT = 23.97;
/** When somebody looks in: on the way to work, at noon, in the evening. Hours of the day in UTC+8. */
const HOURS = LIFE?.visits ?? (LONG ? [8, 12.5, 21] : [8, 21]);
const VISITS = CUTS ? [...HOURS.slice(0, -1), BEFORE_MIDNIGHT] : HOURS;
/** Of the nights, so many find the player still there at midnight: his game then has what a fresh start has. */
const NIGHTS = CUTS ? 0 : 1 / 4;
/**
 * Dishes get done while the page loads, marks are over, and the record of a pass begins when somebody asks for it. Others
 * race on, and a rival wins fans: a page that is open looks at them every two minutes, and a fresh one at once. Points lie in
 * a pass when they are earned, and make a level when the player sees them arrive, opens the pass or comes back.
 */
const MEANWHILE =
  /^ chefData machines \d+ state | payload |^ passCardData .*"exp":0,"buyScore":0|^ passCardData passCardDatas \d+ levels |^ (spaceTravelData|activityData \w+Data) rank(ing|Id)? | aiLastTime /;
/**
 * Whoever comes back after days has his tasks for a whole day. When that ends, a fresh start draws new ones, and a game that is
 * open does so in the morning.
 */
const CAUGHT_UP = ' mainBpTaskData isRemedy false, not true';
/** Seconds in which a page that is open hears of the new day. */
const HEARS = 20;
/** Seconds. */
const LENGTH = LIFE?.length ?? (LONG ? [360, 480] : [40, 60]);
/** With cuts so many visits find the game open in another tab, where somebody has played for so many seconds. */
const TWICE = 1 / 6;
const SHORT = 40;
/** Buttons that somebody tries on his way home; cuts would lead him elsewhere. */
const TRIPS = LONG && !CUTS ? 4 : 0;
/** Rests without energy, until the visit is over. */
const TIRED = 12;
/** Who buys does so at every third till that he stands at. */
const BUYS = 1 / 3;
/** The same warning may come so often in a visit. */
const WARNINGS = 10;
/** Windows stay for the next time; who opens more of them has more. */
const SLACK: Sample = { save: 1.4, nodes: 1.4, listeners: 1.4, heapMB: 1.4, loginMs: 2 };
/** Days in which something that climbs can be told from chance. */
const ENOUGH = 6;
/** No part of the save may grow by more, once it has so many bytes; each event leaves a record when it is met first. */
const PARTS: Sample = new Proxy({}, { get: () => 2 });
const SMALL = 600;
/** Days until the calendar of live events comes round, and one of its beginnings. */
const [ROUND, CALENDAR] = [56 * 24 * HOUR, Date.UTC(2026, 0, 4, 16) / 1000];

/** The pass that always runs. */
const GARDEN = EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD;

let folder: string;
let household: Household;
let held: Amounts;
let grants: Grants;
/** How the last page was left. */
let left: Left | undefined;
/** Of pages that ended in the middle of something: the next ones go on from them. */
let unsettled: Sums | undefined;
/** In the ledger until then; the first visit also brings what the played save had gained before. */
let booked: Amounts | undefined;
const { random } = Math;

beforeAll(async () => {
  Math.random = seededRandom(SEED);
  folder = mkdtempSync(join(tmpdir(), 'month-'));
  const played = await wishedPlayer({ level: LEVEL, guides: 'done' });
  // The save was played until now, and the month begins with the calendar.
  const now = Date.now() / 1000;
  const start = now + ROUND - ((now - CALENDAR) % ROUND) + FROM * 24 * HOUR;
  household = new Household(folder, { played, playMoney: true, start: start * 1000 });
  // Who has never had or spent a diamond gets his first ones when he looks.
  held = { Diamond: household.server.tables.packNumber('startingDiamonds'), ...resourcesOf(played ?? new Map()) };
  grants = new Grants();
  await household.server.start();
  // A single day would meet few of them.
  if (!LONG) household.server.controls.setEvents(openEvents([...playedEvents, GARDEN].join(), start) ?? []);
}, 900_000);

afterAll(async () => {
  Math.random = random;
  await household.server.stop();
  rmSync(folder, { recursive: true });
});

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

/** Each page loads its own modules, as a browser does. */
async function openPage() {
  vi.resetModules();
  const [
    { readParts, Session },
    { Evening },
    { Curious },
    { Patience },
    { Shown },
    { Tour },
    { Books },
    { openButtons },
    { offers },
    plays,
    gauges,
  ] = await Promise.all([
    import('./HeadlessGame'),
    import('./PlayingBot'),
    import('./ExploringBot'),
    import('./StuckDetector'),
    import('./DisplayCheck'),
    import('./ButtonTour'),
    import('./ResourceCounter'),
    import('./readScreen'),
    import('./availableContent'),
    import('../soak/eventPlays'),
    import('../soak/growthChecks'),
  ]);
  const books = new Books(unsettled);
  const session = new Session(household, CUTS);
  const before = process.cpuUsage();
  await session.open();
  const { user, system } = process.cpuUsage(before);
  const loginMs = Math.round((user + system) / 1000);
  return {
    loginMs,
    readParts,
    session,
    books,
    heldNow: Books.held,
    Evening,
    Curious,
    Patience,
    Shown,
    Tour,
    openButtons,
    offers,
    ...plays,
    ...gauges,
  };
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

function trace(name: string, file: string, { session, openButtons }: Page): void {
  const { tap, drag } = session;
  let errors = 0;
  appendFileSync(file, `\n${name}\n`);
  session.tap = async (place) => {
    const button = openButtons().findLast(({ x, y }) => x === place.x && y === place.y);
    const { error = [] } = session.logged;
    const { guide } = await session.look();
    const signs = `${button?.glows ? ' *' : ''}${guide ? ` guide ${guide}` : ''}`;
    const what = `${session.played.toFixed(0)} ${button?.path ?? `${place.x}, ${place.y}`}${signs}`;
    appendFileSync(file, `${[...error.slice(errors), what].join('\n')}\n`);
    errors = error.length;
    await tap.call(session, place);
  };
  session.drag = async (from, to) => {
    appendFileSync(file, `${session.played.toFixed(0)} ${from.x}, ${from.y} to ${to.x}, ${to.y}\n`);
    await drag.call(session, from, to);
  };
}

type Page = Awaited<ReturnType<typeof openPage>>;

const memory: Memory = new Map();
const ways: Ways = new Map();
const life = new Life();
let player = '';

/** Until the time is over, or there is no energy left and nothing to look at; then he looks where more buttons lead. */
async function play(page: Page, length: number, cuts?: Cuts) {
  const { session, openButtons, Evening, Curious, Patience, Shown, Tour } = page;
  let rests = 0;
  session.rest = async () => {
    rests++;
    await session.wait(3);
  };
  const evening = new Evening(session);
  const curious = new Curious(session, openButtons, memory, () => PAYS && Math.random() < BUYS);
  const patience = new Patience();
  const shown = new Shown();
  const { tap } = session;
  session.tap = (place) => {
    patience.touch(place);
    return tap.call(session, place);
  };
  while (session.played < length && rests < TIRED && !session.isOver) {
    await cuts?.come(session.played);
    if (!(await curious.act())) await evening.act();
    patience.watch(await session.look());
    shown.watch(session.played);
  }
  const tour = new Tour(session, openButtons, evening, ways);
  for (let trip = 0; trip < TRIPS && (await tour.go()); ) trip++;
  if (TRIPS) await tour.comeHome();
  return {
    stuck: [...curious.stuck, ...patience.lost, ...shown.faults, ...tour.faults],
    seen: { ...evening.done, ...curious.seen },
  };
}

/** The player opens the game a second time while this page lies behind. */
async function leaveBehind(): Promise<Page> {
  const page = await openPage();
  await play(page, SHORT);
  page.session.hide();
  unsettled = page.books.copy();
  return page;
}

/** Everything that the player has is accounted for, and the server has it, too. */
async function settle({ session, books, heldNow, readParts }: Page): Promise<string[]> {
  const { uid } = session;
  const parts = await session.upload();
  const faults = books.unexplained(held, grants.arrived);
  held = heldNow();
  grants.settle();
  unsettled = undefined;
  left = { items: itemsIn(parts), level: session.save.level, suddenly: false };
  await session.close();
  const entries = ledger(uid);
  // Gains whose upload got no answer are booked again.
  if (booked && !CUTS) {
    const { gained, unlogged } = books;
    const logged = (name: string) => (gained[name] ?? 0) - (unlogged[name] ?? 0) + (booked?.[name] ?? 0);
    faults.push(...differences('The ledger of', { Star: logged('Star'), Diamond: logged('Diamond') }, entries));
  }
  booked = entries;
  return [...faults, ...unequal('the server has', parts, readParts(storedOf(uid)))];
}

const storedOf = (uid: string): SaveParts => household.server.accounts.find(uid)?.save.parts ?? new Map();

function complaintsOf({ session, Complaints }: Page): string[] {
  const complaints = new Complaints();
  const { warn = [], error = [] } = session.logged;
  for (const line of warn) complaints.hear(line);
  const errors = CUTS ? error.filter((line) => !Cuts.explains(line)) : error;
  return [...errors, ...complaints.moreThan(WARNINGS)];
}

async function visit(name: string, length: number) {
  const other = CUTS && Math.random() < TWICE ? await leaveBehind() : undefined;
  const page = await openPage();
  const { session } = page;
  const { uid } = session;
  player = uid;
  const faults = left && !other ? changedMeanwhile(left, itemsIn(session.parts), session.save.level) : [];
  if (TRACE) trace(name, TRACE, page);
  const cuts = CUTS ? new Cuts(household, uid) : undefined;
  const { stuck, seen } = await play(page, length, cuts);
  if (!session.isOver) life.visited(await session.during(page.playOpenEvents(session)));
  cuts?.end();
  if (other && !other.session.isOver) faults.push('Two pages play at once.');
  other?.session.vanish();
  const { level } = session.save;
  const sample: Sample = { ...page.countWorld(session.save), level, heapMB: heap(), loginMs: page.loginMs };
  const suddenly = cuts?.isSudden || !(await session.comesBack());
  if (suddenly) {
    session.vanish();
    unsettled = page.books.copy();
    left = { items: itemsIn(session.parts), level, suddenly };
  } else faults.push(...(await settle(page)));
  faults.push(...complaintsOf(page), ...stuck);
  const sizes = Object.fromEntries([...storedOf(uid)].map(([no, bytes]) => [no, Math.max(SMALL, bytes.length)]));
  const troubles = [...(cuts?.happened ?? []), ...(other ? ['two pages'] : []), ...(suddenly ? ['sudden end'] : [])];
  if (LONG) console.log([name, ...troubles, JSON.stringify(seen), JSON.stringify(sample), ...faults].join('\n'));
  return { faults: faults.map((fault) => `${name}: ${fault}`), sample, sizes };
}

/** Some orders come only when somebody looks at the board. */
const offersOf = ({ offers }: Page) => ({ ...offers(), orders: [] });

/** Plays over midnight; whoever comes back at once finds the same day. */
async function stayUp(name: string): Promise<string[]> {
  const page = await openPage();
  const faults = left ? changedMeanwhile(left, itemsIn(page.session.parts), page.session.save.level) : [];
  const { stuck } = await play(page, (24 - BEFORE_MIDNIGHT) * HOUR);
  await page.session.wait(HEARS);
  const stayed = offersOf(page);
  faults.push(...stuck, ...(await settle(page)), ...complaintsOf(page));
  const parts = page.readParts(storedOf(player));
  const fresh = await openPage();
  const missed = missedByWhoStays(parts, fresh.session.parts).filter((difference) => !MEANWHILE.test(difference));
  const hasCaughtUp = missed.includes(CAUGHT_UP);
  faults.push(
    ...unequal('A fresh start offers', stayed, offersOf(fresh)),
    ...missed.filter((difference) => !(hasCaughtUp && difference.startsWith(' mainBpTaskData '))),
  );
  faults.push(...(await settle(fresh)));
  return faults.map((fault) => `${name}: ${fault}`);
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
    if (LONG && Math.random() < NIGHTS) {
      waitUntil(start + (day * 24 + BEFORE_MIDNIGHT) * HOUR * 1000);
      faults.push(...(await stayUp(`Midnight after day ${day + 1}`)));
    }
    // Whoever stops it early still learns something.
    if (LONG && day % 7 === 6) life.tell(ledgerOf(player));
  }
  if (LONG) {
    life.tell(ledgerOf(player));
    console.table(samples);
    console.table(parts.filter((_, visit) => visit % VISITS.length === 0));
  }
  if (DAYS >= ENOUGH) {
    const larger = climbing(parts, PARTS).filter((part) => !hasSettled(parts, part));
    faults.push(
      ...climbing(samples, SLACK).filter((name) => name !== 'save' || !hasSettled(samples, name)),
      ...larger.map((part) => `part ${part} of the save`),
    );
  }
  expect(faults).toEqual([]);
});
