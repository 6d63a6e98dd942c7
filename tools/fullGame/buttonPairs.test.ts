import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { shuffle } from '#framework/lists';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import type { GameNavigator, KnownPlaces, Step } from './GameNavigator';
import type { HeadlessGame } from './HeadlessGame';

interface Visit {
  readonly session: HeadlessGame;
  readonly navigator: GameNavigator;
  readonly environment: GameEnvironment;
}

interface Pair {
  readonly from: readonly Step[];
  readonly first: string;
  readonly next: string;
  /** Seconds from one touch to the other; 0 if both come between two frames, as on a phone that hangs. */
  readonly pause: number;
  /** Seconds until a file comes. */
  readonly fileDelay: number;
  /** Seconds that the other finger rests where it touches. */
  readonly holdSeconds?: number;
  /** What he goes on with at leisure. */
  readonly afterwards?: readonly Step[];
}

const LONG = process.env.SOAK_HOURS !== undefined;
const HOURS = Number(process.env.SOAK_HOURS ?? 0);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Which of how many processes this one is. */
const [PART_NUMBER = 1, PART_COUNT = 1] = (process.env.SOAK_PART || '1/1').split('/').map(Number);

/** A day of the calendar with a kitchen, the end of that, and a day with a room of an event. */
const [KITCHEN_DAY, CONTEST_END, EVENT_ROOM] = [calendarDay(16), calendarDay(20.5), calendarDay(37)];
const KITCHEN = ['center_button', 'goto_btn'];
const CUP = ['item_cup', 'initiate_btn|begin_btn'];
/** The ways from home to all places. */
const PLACES: readonly (readonly string[])[] = [
  [],
  ['item_board'],
  ['item_rank'],
  ['item_card'],
  KITCHEN,
  CUP,
  [...CUP, 'item_board'],
  [...CUP, 'item_rank'],
  [...CUP, 'item_card'],
];
/** The build cell stands at the beginning of the row of orders. */
const SCROLL_ORDERS = [
  { x: 60, y: 1048 },
  { x: 700, y: 1048 },
] as const;

const PAIRS: readonly Pair[] = [
  { from: [], first: 'tour_btn', next: 'store', pause: 0.2, fileDelay: 0.3, holdSeconds: 1 },
  { from: [], first: 'tour_btn', next: 'item_cup', pause: 0.2, fileDelay: 0.3, holdSeconds: 1 },
  { from: [], first: 'tour_btn', next: 'center_button', pause: 0.2, fileDelay: 0.3, holdSeconds: 1 },
  { from: [], first: 'item_rank', next: 'store', pause: 1, fileDelay: 0 },
  { from: [], first: 'item_rank', next: 'diamond_layer', pause: 1.5, fileDelay: 0 },
  { from: [], first: 'tour_btn', next: 'store', pause: 0.3, fileDelay: 0.5 },
  { from: [], first: 'tour_btn', next: 'diamond_layer', pause: 0.2, fileDelay: 0.3 },
  { from: [], first: 'tour_btn', next: 'center_button', pause: 0.3, fileDelay: 0.3, afterwards: ['goto_btn'] },
  { from: [], first: 'build_btn', next: 'item_board', pause: 0.2, fileDelay: 0.5 },
  { from: ['center_button'], first: 'goto_btn', next: 'item_rank', pause: 0.2, fileDelay: 0.3 },
  { from: ['center_button'], first: 'goto_btn', next: 'item_card', pause: 0.2, fileDelay: 1 },
  { from: KITCHEN, first: 'store', next: 'back_btn', pause: 0.3, fileDelay: 0.5 },
  { from: ['drawer_btn'], first: 'content/theme', next: 'item_board', pause: 0.5, fileDelay: 0.5 },
  // To the tent of the wishes.
  { from: ['item_card'], first: 'activity_btn 3', next: 'item_board', pause: 0.3, fileDelay: 0.5 },
  { from: CUP, first: 'build_btn', next: 'back', pause: 0.3, fileDelay: 0.5 },
  // Its window is still on its way when he asks for it in the other house.
  {
    from: ['item_cup', 'close_btn'],
    first: 'build_btn',
    next: 'item_cup',
    pause: 0.3,
    fileDelay: 12,
    afterwards: ['initiate_btn|begin_btn', 'item_room', 'build_btn', 'build_room_view/view_node/container/close_btn'],
  },
  // A friend asks for help.
  {
    from: ['item_board', SCROLL_ORDERS],
    first: 'entrust_entrance/click',
    next: 'back_btn',
    pause: 0.2,
    fileDelay: 0.5,
  },
  {
    from: ['item_board', SCROLL_ORDERS, SCROLL_ORDERS],
    first: 'magic_view',
    next: 'item_board',
    pause: 0.8,
    fileDelay: 0,
  },
];

const knownPlaces: KnownPlaces = new Map();
const folder = mkdtempSync(join(tmpdir(), 'pairs-'));
/** What can be touched at the end of each way. */
const buttons = new Map<readonly string[], readonly string[]>();
/** Seconds. */
let played = 0;
/** What the browser keeps. */
const browserStorage = new Map<string, string>();

/** A page of its own, on the same morning of the same life: much goes wrong only where a window opens for the first time. */
async function visit<T>(start: number, play: (visit: Visit) => Promise<T>, isSaved = false): Promise<T> {
  // Each page loads its own modules, as a browser does.
  vi.resetModules();
  const [{ HeadlessGame }, { GameNavigator }] = await Promise.all([
    import('./HeadlessGame'),
    import('./GameNavigator'),
  ]);
  const today = isSaved ? folder : mkdtempSync(join(tmpdir(), 'pair-'));
  if (!isSaved) cpSync(folder, today, { recursive: true });
  const save = await createPlayerSave({ level: '20', guides: 'done', diamonds: '3000', stars: '500', energy: '300' });
  const environment = new GameEnvironment(today, { played: save, playMoney: true, start });
  for (const [key, value] of browserStorage) environment.store.set(key, value);
  await environment.server.start();
  const session = new HeadlessGame(environment);
  const { random } = Math;
  Math.random = seededRandom(1);
  try {
    await session.open();
    const navigator = new GameNavigator(session);
    await navigator.loadWindowCode();
    await navigator.goHome();
    // Whatever opens by itself comes when nobody touches anything.
    await session.wait(3);
    await navigator.goHome();
    return await play({ session, navigator, environment });
  } finally {
    Math.random = random;
    played += session.playedSeconds;
    await session.close();
    await environment.server.stop();
    if (isSaved) for (const [key, value] of environment.store.values) browserStorage.set(key, value);
    else rmSync(today, { recursive: true });
  }
}

function testPair({ from, first, next, pause, fileDelay, holdSeconds = 0, afterwards = [] }: Pair): Promise<string[]> {
  return visit(KITCHEN_DAY, async ({ session, navigator }) => {
    const { findButton } = await import('./GameNavigator');
    // Where a tab stands he knows before it is in sight again.
    const known = findButton(next);
    await navigator.follow(from);
    const place = await navigator.waitForButton(first);
    const other = findButton(next) ?? known;
    session.fileDelay = fileDelay;
    if (pause) {
      await session.tap(place);
      await session.wait(pause - 0.2);
      await session.tap(other ?? (await navigator.waitForButton(next)), holdSeconds);
    } else {
      await session.tapBetweenFrames(place);
      await session.tapBetweenFrames(other ?? expect.fail(`There is no ${next} to touch beside ${first}`));
    }
    await session.wait(4);
    session.fileDelay = 0;
    await navigator.follow(afterwards);
    return [...(await navigator.findDifferences(knownPlaces)), ...(session.logged.error ?? [])];
  });
}

beforeAll(async () => {
  // Whatever speaks of itself once does so now.
  const goEverywhere = async ({ navigator }: Visit) => {
    const { findButtonPaths } = await import('./GameNavigator');
    for (const path of PLACES) {
      await navigator.follow(path);
      await navigator.rememberPlace(knownPlaces);
      buttons.set(path, findButtonPaths());
      await navigator.goHome();
    }
  };
  await visit(KITCHEN_DAY, goEverywhere, true);
  knownPlaces.clear();
  await visit(KITCHEN_DAY, goEverywhere);
});

afterAll(() => rmSync(folder, { recursive: true }));

test.each(PAIRS)('$first, then $next after $after s, with files $late s late', async (pair) => {
  expect(await testPair(pair)).toEqual([]);
});

test.each(PAIRS)('$first, then $next before the next frame, with files $late s late', async (pair) => {
  expect(await testPair({ ...pair, pause: 0 })).toEqual([]);
});

test('a finger that rests while something comes does not press what lies beneath it then', async () => {
  await visit(KITCHEN_DAY, async ({ session, navigator }) => {
    const [{ Entry }, { findButton }, { WindowOpener }] = await Promise.all([
      import('#framework/Entry'),
      import('./GameNavigator'),
      import('./WindowOpener'),
    ]);
    const windows = new WindowOpener(session);
    const store = Entry.getController('StoreViewController') ?? expect.fail();
    const button = await navigator.waitForButton('store');
    const faults: string[] = [];
    for (const [name, window] of windows.all) {
      const finger = session.press(button);
      const hasCome = await windows.open(name);
      const isBeside = findButton('store')?.path.includes('/status_bar_view/') ?? false;
      session.lift(finger, button);
      await session.wait(0.2);
      if (hasCome && store.isViewVisible && !isBeside) faults.push(`${name} lies over the store`);
      // A mask lets go of everything.
      const isCut = isBeside && !store.isViewVisible && !window.getView()?.viewOptions?.showMask;
      if (hasCome && isCut) faults.push(`${name} lies beside, and takes the finger off`);
      await windows.close();
    }
    expect(faults).toEqual([]);
  });
});

test('the cooking contest ends while the store is open over the kitchen', async () => {
  await visit(CONTEST_END - 60_000, async ({ session, navigator }) => {
    await navigator.follow([...KITCHEN, 'store']);
    await session.wait(90);
    expect(await navigator.findDifferences(knownPlaces)).toEqual([]);
  });
});

test("an event's room is finished and shared, and its player goes on while the energy flies", async () => {
  await visit(EVENT_ROOM, async ({ session, navigator, environment }) => {
    const [{ Entry }, { completeRoom: passRoom, roomCompletionInfo: passRoomInfo }] = await Promise.all([
      import('#framework/Entry'),
      import('#rooms/flows/completeRoom'),
    ]);
    const rooms = Entry.getController('RoomViewController') ?? expect.fail();
    const room = Entry.getController('ChapterActivityController')?.activityRoomId ?? expect.fail();
    void rooms.tryChangeRoom(room);
    await session.wait(4);
    await navigator.goHome();
    // As after its last piece of furniture.
    void passRoom(rooms, passRoomInfo(room));
    await navigator.waitForButton('share_btn');
    await session.wait(1);
    await session.tap(await navigator.waitForButton('share_btn'));
    session.host.events.emit('hide');
    environment.clock.forward(30_000);
    session.host.events.emit('show');
    await session.wait(0.5);
    await session.tap(await navigator.waitForButton('pass_btn'));
    await session.wait(8);
    expect(await navigator.findDifferences(knownPlaces)).toEqual([]);
  });
});

/** Every button of every place, and then every other one. */
function allPairs(): Pair[] {
  const random = seededRandom(SEED);
  const pairs = [...buttons].flatMap(([from, names]) =>
    names.flatMap((first) =>
      names.flatMap((next) =>
        [0, 0.2, 0.5, 0.8].map((pause) => ({
          from,
          first,
          next,
          pause,
          fileDelay: random(),
          holdSeconds: Math.round(random()),
        })),
      ),
    ),
  );
  return shuffle(pairs, random).filter((_, index) => index % PART_COUNT === PART_NUMBER - 1);
}

test.runIf(LONG)('whatever is touched after whatever, all is as on a calm visit', { timeout: 86_400_000 }, async () => {
  const faults: string[] = [];
  const pairs = allPairs();
  let met = 0;
  for (const pair of pairs) {
    if (played > HOURS * 3600) break;
    met++;
    // Some buttons come and go.
    const found = await testPair(pair).catch((error: Error) =>
      /^There is no/.test(error.message) ? [] : [error.message],
    );
    if (!found.length) continue;
    faults.push(`${JSON.stringify(pair)}: ${found.join('; ')}`);
    console.log(faults.at(-1));
  }
  console.log(`${met} of ${pairs.length} pairs`);
  expect(faults).toEqual([]);
});
