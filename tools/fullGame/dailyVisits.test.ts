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
import { createPlayerSave } from '../players/playerOptions';
import { playedEvents } from '../soak/eventPlays';
import { findGrowth, hasGrownOnce, type Sample } from '../soak/growthChecks';
import type { KnownWays } from './ButtonTour';
import { CalendarReport, PLAYER_TYPES } from './CalendarReport';
import { ConnectionFailures } from './ConnectionFailures';
import type { TapCounts } from './ExploringBot';
import { GameEnvironment } from './GameEnvironment';
import type { Amounts, ResourceTotals } from './ResourceCounter';
import { resourcesOf, ServerGrants } from './ServerGrants';
import {
  compareAmounts,
  countItems,
  findChangedItems,
  findDifferences,
  findMissedChanges,
  type PageEnd,
} from './saveDifferences';

const LONG = process.env.SOAK_DAYS !== undefined;
const DAYS = Number(process.env.SOAK_DAYS ?? 1);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** The day of the calendar on which it begins. */
const FIRST_DAY = Number(process.env.SOAK_FROM || 0);
const PLAYER_TYPE = PLAYER_TYPES[process.env.SOAK_LIFE as keyof typeof PLAYER_TYPES];
const BUYS_GOODS = PLAYER_TYPE?.pays ?? process.env.SOAK_PAYS === '1';
const LEVEL = process.env.SOAK_LEVEL || '18';
/** The line is cut now and then, answers get lost, pages end in the middle of something, and midnight comes meanwhile. */
const HAS_FAILURES = process.env.SOAK_CUTS === '1';
/** Where every tap is written down, with the errors that followed. */
const TRACE_FILE = process.env.SOAK_TRACE;
const HOUR = 3600;
const BEFORE_MIDNIGHT = 23.97;
/** When somebody looks in: on the way to work, at noon, in the evening. Hours of the day in UTC+8. */
const USUAL_HOURS = PLAYER_TYPE?.visits ?? (LONG ? [8, 12.5, 21] : [8, 21]);
const VISIT_HOURS = HAS_FAILURES ? [...USUAL_HOURS.slice(0, -1), BEFORE_MIDNIGHT] : USUAL_HOURS;
/** Of the nights, so many find the player still there at midnight: his game then has what a fresh start has. */
const MIDNIGHT_PLAY_SHARE = HAS_FAILURES ? 0 : 1 / 4;
/**
 * Dishes get done while the page loads, marks are over, and the record of a pass begins when somebody asks for it. Others
 * race on, and a rival wins fans: a page that is open looks at them every two minutes, and a fresh one at once. Points lie in
 * a pass when they are earned, and make a level when the player sees them arrive, opens the pass or comes back.
 */
const EXPECTED_DIFFERENCES =
  /^ chefData machines \d+ state | payload |^ passCardData .*"exp":0,"buyScore":0|^ passCardData passCardDatas \d+ levels |^ (spaceTravelData|activityData \w+Data) rank(ing|Id)? | aiLastTime /;
/**
 * Whoever comes back after days has his tasks for a whole day. When that ends, a fresh start draws new ones, and a game that is
 * open does so in the morning.
 */
const REMEDY_ENDED = ' mainBpTaskData isRemedy false, not true';
/** Seconds in which a page that is open hears of the new day. */
const NEW_DAY_SECONDS = 20;
/** Seconds. */
const VISIT_SECONDS = PLAYER_TYPE?.length ?? (LONG ? [360, 480] : [40, 60]);
/** With cuts so many visits find the game open in another tab, where somebody has played for so many seconds. */
const SECOND_TAB_SHARE = 1 / 6;
const SECOND_TAB_SECONDS = 40;
/** Buttons that somebody tries on his way home; cuts would lead him elsewhere. */
const BUTTON_TRIPS = LONG && !HAS_FAILURES ? 4 : 0;
/** Rests without energy, until the visit is over. */
const MAX_RESTS = 12;
/** Who buys does so at every third till that he stands at. */
const PURCHASE_SHARE = 1 / 3;
/** The same warning may come so often in a visit. */
const MAX_REPEATED_WARNINGS = 10;
/** Windows stay for the next time; who opens more of them has more. */
const ALLOWED_GROWTH: Sample = { save: 1.4, nodes: 1.4, listeners: 1.4, heapMB: 1.4, loginMs: 2 };
/** Days in which something that climbs can be told from chance. */
const MIN_DAYS_FOR_GROWTH = 6;
/** No part of the save may grow by more, once it has so many bytes; each event leaves a record when it is met first. */
const ALLOWED_PART_GROWTH: Sample = new Proxy({}, { get: () => 2 });
const MIN_PART_BYTES = 600;
/** Days until the calendar of live events comes round, and one of its beginnings. */
const [CALENDAR_SECONDS, CALENDAR_START] = [56 * 24 * HOUR, Date.UTC(2026, 0, 4, 16) / 1000];

/** The pass that always runs. */
const MAIN_PASS = EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD;

let folder: string;
let environment: GameEnvironment;
let lastResources: Amounts;
let serverGrants: ServerGrants;
/** How the last page was left. */
let lastPage: PageEnd | undefined;
/** Of pages that ended in the middle of something: the next ones go on from them. */
let unsettledTotals: ResourceTotals | undefined;
/** In the ledger until then; the first visit also brings what the played save had gained before. */
let lastLedger: Amounts | undefined;
const { random } = Math;

beforeAll(async () => {
  Math.random = seededRandom(SEED);
  folder = mkdtempSync(join(tmpdir(), 'month-'));
  const played = await createPlayerSave({ level: LEVEL, guides: 'done' });
  // The save was played until now, and the month begins with the calendar.
  const now = Date.now() / 1000;
  const start = now + CALENDAR_SECONDS - ((now - CALENDAR_START) % CALENDAR_SECONDS) + FIRST_DAY * 24 * HOUR;
  environment = new GameEnvironment(folder, { played, playMoney: true, start: start * 1000 });
  // Who has never had or spent a diamond gets his first ones when he looks.
  lastResources = {
    Diamond: environment.server.tables.packNumber('startingDiamonds'),
    ...resourcesOf(played ?? new Map()),
  };
  serverGrants = new ServerGrants();
  await environment.server.start();
  // A single day would meet few of them.
  if (!LONG) environment.server.controls.setEvents(openEvents([...playedEvents, MAIN_PASS].join(), start) ?? []);
}, 900_000);

afterAll(async () => {
  Math.random = random;
  await environment.server.stop();
  rmSync(folder, { recursive: true });
});

const ledgerOf = (uid: string): string => join(folder, 'accounts', `${uid}.ledger.tsv`);

/** What the server's ledger says the player has gained, of the things that it lists in full. */
function sumLedger(uid: string): Amounts {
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
    { readParts, HeadlessGame },
    { PlayingBot },
    { ExploringBot },
    { StuckDetector },
    { DisplayCheck },
    { ButtonTour },
    { ResourceCounter },
    { openButtons },
    { readAvailableContent },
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
  const resourceCounter = new ResourceCounter(unsettledTotals);
  const session = new HeadlessGame(environment, HAS_FAILURES);
  const before = process.cpuUsage();
  await session.open();
  const { user, system } = process.cpuUsage(before);
  const loginMs = Math.round((user + system) / 1000);
  return {
    loginMs,
    readParts,
    session,
    resourceCounter,
    readSave: ResourceCounter.readSave,
    PlayingBot,
    ExploringBot,
    StuckDetector,
    DisplayCheck,
    ButtonTour,
    openButtons,
    readAvailableContent,
    ...plays,
    ...gauges,
  };
}

v8.setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;
function measureHeapMB(): number {
  if (LONG) collectGarbage();
  return Math.round(process.memoryUsage().heapUsed / 2 ** 20);
}

/** Sleeps, or works, until the next visit. */
function forwardClockTo(time: number): void {
  environment.clock.forward(Math.max(0, time - environment.clock.now()));
}

function writeTrace(name: string, file: string, { session, openButtons }: Page): void {
  const { tap, drag } = session;
  let errors = 0;
  appendFileSync(file, `\n${name}\n`);
  session.tap = async (place) => {
    const button = openButtons().findLast(({ x, y }) => x === place.x && y === place.y);
    const { error = [] } = session.logged;
    const { guide } = await session.readScreen();
    const signs = `${button?.hasRedDot ? ' *' : ''}${guide ? ` guide ${guide}` : ''}`;
    const what = `${session.playedSeconds.toFixed(0)} ${button?.path ?? `${place.x}, ${place.y}`}${signs}`;
    appendFileSync(file, `${[...error.slice(errors), what].join('\n')}\n`);
    errors = error.length;
    await tap.call(session, place);
  };
  session.drag = async (from, to) => {
    appendFileSync(file, `${session.playedSeconds.toFixed(0)} ${from.x}, ${from.y} to ${to.x}, ${to.y}\n`);
    await drag.call(session, from, to);
  };
}

type Page = Awaited<ReturnType<typeof openPage>>;

const tapCounts: TapCounts = new Map();
const knownWays: KnownWays = new Map();
const report = new CalendarReport();
let playerId = '';

/** Until the time is over, or there is no energy left and nothing to look at; then he looks where more buttons lead. */
async function playVisit(page: Page, length: number, failures?: ConnectionFailures) {
  const { session, openButtons, PlayingBot, ExploringBot, StuckDetector, DisplayCheck, ButtonTour } = page;
  let rests = 0;
  session.waitForEnergy = async () => {
    rests++;
    await session.wait(3);
  };
  const bot = new PlayingBot(session);
  const explorer = new ExploringBot(
    session,
    openButtons,
    tapCounts,
    () => BUYS_GOODS && Math.random() < PURCHASE_SHARE,
  );
  const stuckDetector = new StuckDetector();
  const displayCheck = new DisplayCheck();
  const { tap } = session;
  session.tap = (place) => {
    stuckDetector.noteTouch(place);
    return tap.call(session, place);
  };
  while (session.playedSeconds < length && rests < MAX_RESTS && !session.needsNewPage) {
    await failures?.failIfDue(session.playedSeconds);
    if (!(await explorer.act())) await bot.act();
    stuckDetector.watch(await session.readScreen());
    displayCheck.watch(session.playedSeconds);
  }
  const tour = new ButtonTour(session, openButtons, bot, knownWays);
  for (let trip = 0; trip < BUTTON_TRIPS && (await tour.tryNextButton()); ) trip++;
  if (BUTTON_TRIPS) await tour.returnHome();
  return {
    lockedWindows: [...explorer.lockedWindows, ...stuckDetector.problems, ...displayCheck.faults, ...tour.faults],
    seen: { ...bot.done, ...explorer.openedWindows },
  };
}

/** The player opens the game a second time while this page lies behind. */
async function playInOtherTab(): Promise<Page> {
  const page = await openPage();
  await playVisit(page, SECOND_TAB_SECONDS);
  page.session.hide();
  unsettledTotals = page.resourceCounter.copy();
  return page;
}

/** Everything that the player has is accounted for, and the server has it, too. */
async function checkAccounts({ session, resourceCounter, readSave, readParts }: Page): Promise<string[]> {
  const { uid } = session;
  const parts = await session.upload();
  const faults = resourceCounter.findDifferences(lastResources, serverGrants.received);
  lastResources = readSave();
  serverGrants.reset();
  unsettledTotals = undefined;
  lastPage = { items: countItems(parts), level: session.save.level, isAbrupt: false };
  await session.close();
  const entries = sumLedger(uid);
  // Gains whose upload got no answer are booked again.
  if (lastLedger && !HAS_FAILURES) {
    const { gained, unlogged } = resourceCounter;
    const logged = (name: string) => (gained[name] ?? 0) - (unlogged[name] ?? 0) + (lastLedger?.[name] ?? 0);
    faults.push(...compareAmounts('The ledger of', { Star: logged('Star'), Diamond: logged('Diamond') }, entries));
  }
  lastLedger = entries;
  return [...faults, ...findDifferences('the server has', parts, readParts(storedParts(uid)))];
}

const storedParts = (uid: string): SaveParts => environment.server.accounts.find(uid)?.save.parts ?? new Map();

function listLogProblems({ session, RepeatedLines }: Page): string[] {
  const complaints = new RepeatedLines();
  const { warn = [], error = [] } = session.logged;
  for (const line of warn) complaints.add(line);
  const errors = HAS_FAILURES ? error.filter((line) => !ConnectionFailures.isExpectedError(line)) : error;
  return [...errors, ...complaints.listMoreThan(MAX_REPEATED_WARNINGS)];
}

async function visit(name: string, length: number) {
  const other = HAS_FAILURES && Math.random() < SECOND_TAB_SHARE ? await playInOtherTab() : undefined;
  const page = await openPage();
  const { session } = page;
  const { uid } = session;
  playerId = uid;
  const faults = lastPage && !other ? findChangedItems(lastPage, countItems(session.parts), session.save.level) : [];
  if (TRACE_FILE) writeTrace(name, TRACE_FILE, page);
  const failures = HAS_FAILURES ? new ConnectionFailures(environment, uid) : undefined;
  const { lockedWindows, seen } = await playVisit(page, length, failures);
  if (!session.needsNewPage) report.addVisit(await session.keepRunningDuring(page.playOpenEvents(session)));
  failures?.end();
  if (other && !other.session.needsNewPage) faults.push('Two pages play at once.');
  other?.session.endAbruptly();
  const { level } = session.save;
  const sample: Sample = {
    ...page.countGameObjects(session.save),
    level,
    heapMB: measureHeapMB(),
    loginMs: page.loginMs,
  };
  const isAbrupt = failures?.endsAbruptly || !(await session.reconnects());
  if (isAbrupt) {
    session.endAbruptly();
    unsettledTotals = page.resourceCounter.copy();
    lastPage = { items: countItems(session.parts), level, isAbrupt };
  } else faults.push(...(await checkAccounts(page)));
  faults.push(...listLogProblems(page), ...lockedWindows);
  const sizes = Object.fromEntries(
    [...storedParts(uid)].map(([no, bytes]) => [no, Math.max(MIN_PART_BYTES, bytes.length)]),
  );
  const troubles = [
    ...(failures?.happened ?? []),
    ...(other ? ['two pages'] : []),
    ...(isAbrupt ? ['sudden end'] : []),
  ];
  if (LONG) console.log([name, ...troubles, JSON.stringify(seen), JSON.stringify(sample), ...faults].join('\n'));
  return { faults: faults.map((fault) => `${name}: ${fault}`), sample, sizes };
}

/** Some orders come only when somebody looks at the board. */
const readOffers = ({ readAvailableContent }: Page) => ({ ...readAvailableContent(), orders: [] });

/** Plays over midnight; whoever comes back at once finds the same day. */
async function playOverMidnight(name: string): Promise<string[]> {
  const page = await openPage();
  const faults = lastPage ? findChangedItems(lastPage, countItems(page.session.parts), page.session.save.level) : [];
  const { lockedWindows } = await playVisit(page, (24 - BEFORE_MIDNIGHT) * HOUR);
  await page.session.wait(NEW_DAY_SECONDS);
  const stayed = readOffers(page);
  faults.push(...lockedWindows, ...(await checkAccounts(page)), ...listLogProblems(page));
  const parts = page.readParts(storedParts(playerId));
  const fresh = await openPage();
  const missed = findMissedChanges(parts, fresh.session.parts).filter(
    (difference) => !EXPECTED_DIFFERENCES.test(difference),
  );
  const hasCaughtUp = missed.includes(REMEDY_ENDED);
  faults.push(
    ...findDifferences('A fresh start offers', stayed, readOffers(fresh)),
    ...missed.filter((difference) => !(hasCaughtUp && difference.startsWith(' mainBpTaskData '))),
  );
  faults.push(...(await checkAccounts(fresh)));
  return faults.map((fault) => `${name}: ${fault}`);
}

test('a month of short visits: everything is accounted for, and nothing piles up', {
  timeout: 4 * HOUR * 1000,
}, async () => {
  const start = environment.clock.now();
  const faults: string[] = [];
  const samples: Sample[] = [];
  const parts: Sample[] = [];
  for (let day = 0; day < DAYS; day++) {
    for (const hour of VISIT_HOURS) {
      forwardClockTo(start + (day * 24 + hour) * HOUR * 1000);
      const [least = 0, most = 0] = VISIT_SECONDS;
      const now = await visit(`Day ${day + 1}, ${hour} h`, least + Math.random() * (most - least));
      faults.push(...now.faults);
      samples.push(now.sample);
      parts.push(now.sizes);
    }
    if (LONG && Math.random() < MIDNIGHT_PLAY_SHARE) {
      forwardClockTo(start + (day * 24 + BEFORE_MIDNIGHT) * HOUR * 1000);
      faults.push(...(await playOverMidnight(`Midnight after day ${day + 1}`)));
    }
    // Whoever stops it early still learns something.
    if (LONG && day % 7 === 6) report.print(ledgerOf(playerId));
  }
  if (LONG) {
    report.print(ledgerOf(playerId));
    console.table(samples);
    console.table(parts.filter((_, visit) => visit % VISIT_HOURS.length === 0));
  }
  if (DAYS >= MIN_DAYS_FOR_GROWTH) {
    const larger = findGrowth(parts, ALLOWED_PART_GROWTH).filter((part) => !hasGrownOnce(parts, part));
    faults.push(
      ...findGrowth(samples, ALLOWED_GROWTH).filter((name) => name !== 'save' || !hasGrownOnce(samples, name)),
      ...larger.map((part) => `part ${part} of the save`),
    );
  }
  expect(faults).toEqual([]);
});
