import { appendFileSync, existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import v8 from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnActivityType } from '#schema/pb';
import type { SaveParts } from '#server/save/saveParts';
import { openEvents } from '../openEvents';
import { createPlayerSave } from '../players/playerOptions';
import { playedEvents } from '../soak/eventPlays';
import { findGrowth, hasGrownOnce, type Sample } from '../soak/growthChecks';
import type { KnownWays } from './ButtonTour';
import { CalendarReport, PLAYER_TYPES } from './CalendarReport';
import { ConnectionFailures } from './ConnectionFailures';
import type { ExploringBot, TapCounts } from './ExploringBot';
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
/** Day of the event calendar on which the test starts. */
const FIRST_DAY = Number(process.env.SOAK_FROM || 0);
const PLAYER_TYPE = PLAYER_TYPES[process.env.SOAK_LIFE as keyof typeof PLAYER_TYPES];
const BUYS_GOODS = PLAYER_TYPE?.pays ?? process.env.SOAK_PAYS === '1';
const LEVEL = process.env.SOAK_LEVEL || '18';
/** True if the test also causes connection failures and closes some pages abruptly. */
const HAS_FAILURES = process.env.SOAK_CUTS === '1';
/**
 * Milliseconds until the server detects a lost connection. Very short, because the game repeats its attempts to
 * reconnect only for some seconds of game time.
 */
const LOSS_DETECTION_MS = 50;
/** File for a log of the bot's touches and of errors. */
const TRACE_FILE = process.env.SOAK_TRACE;
const HOUR = 3600;
const BEFORE_MIDNIGHT = 23.97;
/** Hours of the day in UTC+8 at which the player usually opens the game. */
const USUAL_HOURS = PLAYER_TYPE?.visits ?? (LONG ? [8, 12.5, 21] : [8, 21]);
const VISIT_HOURS = HAS_FAILURES ? [...USUAL_HOURS.slice(0, -1), BEFORE_MIDNIGHT] : USUAL_HOURS;
/** Share of the nights in which a long run calls `playOverMidnight`. */
const MIDNIGHT_PLAY_SHARE = HAS_FAILURES ? 0 : 1 / 4;
/**
 * Differences that are allowed between a game that was open at midnight and a restarted one, such as the state of the
 * kitchen's machines.
 */
const EXPECTED_DIFFERENCES =
  /^ chefData machines \d+ state | payload |^ passCardData .*"exp":0,"buyScore":0|^ passCardData passCardDatas \d+ levels |^ (spaceTravelData|activityData \w+Data) rank(ing|Id)? | aiLastTime /;
/**
 * If this difference exists, the restarted game already has new daily tasks, but the open game does not. Then all
 * differences in these tasks are allowed.
 */
const REMEDY_ENDED = ' mainBpTaskData isRemedy false, not true';
/** Name of the save's version in a difference. It rises without an upload if a request ends after the last one. */
const VERSION = ' playerData version ';
/** Seconds to wait for the changes of a new day. */
const NEW_DAY_SECONDS = 20;
/** Shortest and longest planned visit, in seconds. */
const VISIT_SECONDS = PLAYER_TYPE?.length ?? (LONG ? [360, 480] : [40, 60]);
/** Share of the visits that start while the game is open in another tab. Only used if `HAS_FAILURES` is true. */
const SECOND_TAB_SHARE = 1 / 6;
const SECOND_TAB_SECONDS = 40;
/** Largest number of `tryNextButton` calls in a visit. */
const BUTTON_TRIPS = LONG && !HAS_FAILURES ? 4 : 0;
/** The bot stops playing after this many calls of `waitForEnergy`. */
const MAX_RESTS = 12;
/** Share of the payment windows in which a paying player buys the goods. */
const PURCHASE_SHARE = 1 / 3;
/** How often a warning may appear in one visit. */
const MAX_REPEATED_WARNINGS = 10;
/** Factors by which these values may grow. */
const ALLOWED_GROWTH: Sample = { save: 1.4, nodes: 1.4, listeners: 1.4, heapMB: 1.4, loginMs: 2 };
/** Shorter tests don't check growth, because random changes could look like growth. */
const MIN_DAYS_FOR_GROWTH = 6;
/** Allows each part of the save to become twice as large. */
const ALLOWED_PART_GROWTH: Sample = new Proxy({}, { get: () => 2 });
const MIN_PART_BYTES = 600;
/** Length of the event calendar in seconds, and the Unix time in seconds of one of its starts. */
const [CALENDAR_SECONDS, CALENDAR_START] = [56 * 24 * HOUR, Date.UTC(2026, 0, 4, 16) / 1000];

const MAIN_PASS = EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD;

let folder: string;
let environment: GameEnvironment;
let lastResources: Amounts;
let serverGrants: ServerGrants;
/** Items and level of the player when the last page was closed. */
let lastPage: PageEnd | undefined;
/** Gains and costs of earlier pages that were not checked yet. The next page adds its own gains and costs to them. */
let unsettledTotals: ResourceTotals | undefined;
/** Amounts in the ledger after the last check, or undefined before the first one. */
let lastLedger: Amounts | undefined;
const { random } = Math;

beforeAll(async () => {
  Math.random = seededRandom(SEED);
  folder = mkdtempSync(join(tmpdir(), 'month-'));
  const played = await createPlayerSave({ level: LEVEL, guides: 'done' });
  // The test starts `FIRST_DAY` days after the next start of the event calendar.
  const now = Date.now() / 1000;
  const start = now + CALENDAR_SECONDS - ((now - CALENDAR_START) % CALENDAR_SECONDS) + FIRST_DAY * 24 * HOUR;
  environment = new GameEnvironment(folder, {
    played,
    playMoney: true,
    start: start * 1000,
    ...(HAS_FAILURES && { lossDetectionMs: LOSS_DETECTION_MS }),
  });
  // The save may not contain the starting diamonds yet. The game adds them when it reads the number of diamonds for the
  // first time.
  lastResources = {
    Diamond: environment.server.tables.packNumber('startingDiamonds'),
    ...resourcesOf(played ?? new Map()),
  };
  serverGrants = new ServerGrants();
  await environment.server.start();
  // Opens many events at once, because a single day of the event calendar has only a few.
  if (!LONG) environment.server.controls.setEvents(openEvents([...playedEvents, MAIN_PASS].join(), start) ?? []);
}, 900_000);

afterAll(async () => {
  Math.random = random;
  await environment.server.stop();
  rmSync(folder, { recursive: true });
});

const ledgerOf = (uid: string): string => join(folder, 'accounts', `${uid}.ledger.tsv`);

/** Returns the gains of stars and diamonds in the server's ledger. */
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

/** Starts the game with newly loaded modules, as on a new browser page. */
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
  const game = new HeadlessGame(environment, HAS_FAILURES);
  const before = process.cpuUsage();
  await game.open();
  const { user, system } = process.cpuUsage(before);
  const loginMs = Math.round((user + system) / 1000);
  return {
    loginMs,
    readParts,
    game,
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

function forwardClockTo(time: number): void {
  environment.clock.forward(Math.max(0, time - environment.clock.now()));
}

function writeTrace(name: string, file: string, { game, openButtons }: Page): void {
  const { tap, drag } = game;
  let errors = 0;
  appendFileSync(file, `\n${name}\n`);
  game.tap = async (place) => {
    const button = openButtons().findLast(({ x, y }) => x === place.x && y === place.y);
    const { error = [] } = game.logged;
    const { guide } = await game.readScreen();
    const signs = `${button?.hasRedDot ? ' *' : ''}${guide ? ` guide ${guide}` : ''}`;
    const what = `${game.playedSeconds.toFixed(0)} ${button?.path ?? `${place.x}, ${place.y}`}${signs}`;
    appendFileSync(file, `${[...error.slice(errors), what].join('\n')}\n`);
    errors = error.length;
    await tap.call(game, place);
  };
  game.drag = async (from, to) => {
    appendFileSync(file, `${game.playedSeconds.toFixed(0)} ${from.x}, ${from.y} to ${to.x}, ${to.y}\n`);
    await drag.call(game, from, to);
  };
}

type Page = Awaited<ReturnType<typeof openPage>>;
type Explored = ExploringBot['explored'];

const tapCounts: TapCounts = new Map();
const knownWays: KnownWays = new Map();
const report = new CalendarReport();
let playerId = '';

/** Plays for at most about `length` seconds of game time. Then tries up to `BUTTON_TRIPS` buttons with `ButtonTour`. */
async function playVisit(page: Page, length: number, failures?: ConnectionFailures, explored?: Explored) {
  const { game, openButtons, PlayingBot, ExploringBot, StuckDetector, DisplayCheck, ButtonTour } = page;
  let rests = 0;
  game.waitForEnergy = async () => {
    rests++;
    await game.wait(3);
  };
  const bot = new PlayingBot(game);
  const shouldPay = () => BUYS_GOODS && Math.random() < PURCHASE_SHARE;
  const explorer = new ExploringBot(game, openButtons, tapCounts, shouldPay, explored);
  const stuckDetector = new StuckDetector();
  const displayCheck = new DisplayCheck();
  const { tap } = game;
  game.tap = (place) => {
    stuckDetector.noteTouch(place);
    return tap.call(game, place);
  };
  while (game.playedSeconds < length && rests < MAX_RESTS && !game.needsNewPage) {
    await failures?.failIfDue(game.playedSeconds);
    if (!(await explorer.act())) await bot.act();
    stuckDetector.watch(await game.readScreen());
    displayCheck.watch(game.playedSeconds);
  }
  const tour = new ButtonTour(game, openButtons, bot, knownWays);
  for (let trip = 0; trip < BUTTON_TRIPS && (await tour.tryNextButton()); ) trip++;
  if (BUTTON_TRIPS) await tour.returnHome();
  return {
    explored: explorer.explored,
    lockedWindows: [...explorer.lockedWindows, ...stuckDetector.problems, ...displayCheck.faults, ...tour.faults],
    seen: { ...bot.done, ...explorer.openedWindows },
  };
}

/** Plays for a short time on another page, which stays open in the background. */
async function playInOtherTab(): Promise<Page> {
  const page = await openPage();
  await playVisit(page, SECOND_TAB_SECONDS);
  page.game.hide();
  unsettledTotals = page.resourceCounter.copy();
  return page;
}

/**
 * Uploads the save, closes the page, and checks the save, the ledger and the server save. Returns a line for each
 * difference.
 */
async function checkAccounts({ game, resourceCounter, readSave, readParts }: Page): Promise<string[]> {
  const { uid } = game;
  const parts = await game.upload();
  const faults = resourceCounter.findDifferences(lastResources, serverGrants.granted);
  lastResources = readSave();
  serverGrants.reset();
  unsettledTotals = undefined;
  lastPage = { items: countItems(parts), level: game.save.level, isAbrupt: false };
  await game.close();
  const entries = sumLedger(uid);
  // Not checked if the test causes connection failures: if the answer to an upload was lost, the ledger may list the
  // gains twice.
  if (lastLedger && !HAS_FAILURES) {
    const { gained, unlogged } = resourceCounter;
    const logged = (name: string) => (gained[name] ?? 0) - (unlogged[name] ?? 0) + (lastLedger?.[name] ?? 0);
    faults.push(...compareAmounts('The ledger of', { Star: logged('Star'), Diamond: logged('Diamond') }, entries));
  }
  lastLedger = entries;
  const differences = findDifferences('the server has', parts, readParts(storedParts(uid)));
  return [...faults, ...differences.filter((line) => !line.includes(VERSION))];
}

const storedParts = (uid: string): SaveParts => environment.server.accounts.find(uid)?.save.parts ?? new Map();

function listLogProblems({ game, RepeatedLines }: Page): string[] {
  const complaints = new RepeatedLines();
  const { warn = [], error = [] } = game.logged;
  for (const line of warn) complaints.add(line);
  const errors = HAS_FAILURES ? error.filter((line) => !ConnectionFailures.isExpectedError(line)) : error;
  return [...errors, ...complaints.listMoreThan(MAX_REPEATED_WARNINGS)];
}

/** Gains, costs and the player's items when a page ends without a check of the accounts. */
const readPageEnd = ({ game, resourceCounter }: Page) => ({
  totals: resourceCounter.copy(),
  items: countItems(game.parts),
  level: game.save.level,
});

/** Plays for about `length` seconds. If the game needs a new page before, continues there. */
async function visit(name: string, length: number) {
  const faults: string[] = [];
  let page = await visitPage(name, length);
  for (; page.secondsLeft > 0; page = await visitPage(name, page.secondsLeft, page.explored))
    faults.push(...page.faults);
  return { ...page, faults: [...faults, ...page.faults] };
}

async function visitPage(name: string, length: number, earlier?: Explored) {
  const other = HAS_FAILURES && Math.random() < SECOND_TAB_SHARE ? await playInOtherTab() : undefined;
  const page = await openPage();
  const { game } = page;
  const { uid } = game;
  playerId = uid;
  let sessionEnd: ReturnType<typeof readPageEnd> | undefined;
  game.onSessionEnd = () => {
    sessionEnd = readPageEnd(page);
  };
  const faults = lastPage && !other ? findChangedItems(lastPage, countItems(game.parts), game.save.level) : [];
  if (TRACE_FILE) writeTrace(name, TRACE_FILE, page);
  const failures = HAS_FAILURES ? new ConnectionFailures(environment, uid) : undefined;
  const { explored, lockedWindows, seen } = await playVisit(page, length, failures, earlier);
  if (!game.needsNewPage) report.addVisit(await game.keepRunningDuring(page.playOpenEvents(game)));
  failures?.end();
  if (other && !other.game.needsNewPage) faults.push('Two pages of the same player are connected.');
  other?.game.endAbruptly();
  const { level } = game.save;
  const sample: Sample = {
    ...page.countGameObjects(game.save),
    level,
    heapMB: measureHeapMB(),
    loginMs: page.loginMs,
  };
  const isAbrupt = failures?.endsAbruptly || !(await game.reconnects());
  if (isAbrupt) {
    game.endAbruptly();
    const { totals, ...end } = sessionEnd ?? readPageEnd(page);
    unsettledTotals = totals;
    lastPage = { ...end, isAbrupt };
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
  const secondsLeft = game.needsNewPage ? length - game.playedSeconds : 0;
  return { faults: faults.map((fault) => `${name}: ${fault}`), sample, sizes, secondsLeft, explored };
}

/** Orders are left out, because some appear only when the player opens the board. */
const readOffers = ({ readAvailableContent }: Page) => ({ ...readAvailableContent(), orders: [] });

/** Plays over midnight, and compares the open game with a new page. */
async function playOverMidnight(name: string): Promise<string[]> {
  const page = await openPage();
  const faults = lastPage ? findChangedItems(lastPage, countItems(page.game.parts), page.game.save.level) : [];
  const { lockedWindows } = await playVisit(page, (24 - BEFORE_MIDNIGHT) * HOUR);
  await page.game.wait(NEW_DAY_SECONDS);
  const stayed = readOffers(page);
  faults.push(...lockedWindows, ...(await checkAccounts(page)), ...listLogProblems(page));
  const parts = page.readParts(storedParts(playerId));
  const fresh = await openPage();
  const missed = findMissedChanges(parts, fresh.game.parts).filter(
    (difference) => !EXPECTED_DIFFERENCES.test(difference),
  );
  const hasCaughtUp = missed.includes(REMEDY_ENDED);
  faults.push(
    ...findDifferences('A new page has', stayed, readOffers(fresh)),
    ...missed.filter((difference) => !(hasCaughtUp && difference.startsWith(' mainBpTaskData '))),
  );
  faults.push(...(await checkAccounts(fresh)));
  return faults.map((fault) => `${name}: ${fault}`);
}

test('explains every gain and cost in a month of short visits, and nothing grows without end', {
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
    // Prints the report every week, in case the test is stopped early.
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
