import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { shuffle } from '#framework/utils/lists';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import type { GameNavigator, KnownPlaces, Step } from './GameNavigator';
import type { HeadlessGame } from './HeadlessGame';

interface Visit {
  readonly game: HeadlessGame;
  readonly navigator: GameNavigator;
  readonly environment: GameEnvironment;
}

interface Pair {
  readonly from: readonly Step[];
  readonly first: string;
  readonly next: string;
  /** Seconds between the two taps. 0 if both happen before the next frame, as on a phone that hangs. */
  readonly pause: number;
  /** Seconds until a requested file arrives. */
  readonly fileDelay: number;
  /** Extra seconds for which the finger stays on the second button. Not used if `pause` is 0. */
  readonly holdSeconds?: number;
  /** Steps that the player takes afterwards, without haste. */
  readonly afterwards?: readonly Step[];
}

const LONG = process.env.SOAK_HOURS !== undefined;
const HOURS = Number(process.env.SOAK_HOURS ?? 0);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** This run tests one part of all pairs. "2/8" means the second of eight parts. */
const [PART_NUMBER = 1, PART_COUNT = 1] = (process.env.SOAK_PART || '1/1').split('/').map(Number);

/** Unix times in milliseconds: during the cooking contest, at its end, and during an event that has its own room. */
const [KITCHEN_DAY, CONTEST_END, EVENT_ROOM] = [calendarDay(16), calendarDay(20.5), calendarDay(37)];
const KITCHEN = ['center_button', 'goto_btn'];
const CUP = ['item_cup', 'initiate_btn|begin_btn'];
/** Places that the test visits, such as the board. Each entry lists the buttons that lead there from the room. */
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
/** Drag that moves the order bar towards its start, where the buttons and entrances are. */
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
  // `activity_btn 3` is an entrance beside the album.
  { from: ['item_card'], first: 'activity_btn 3', next: 'item_board', pause: 0.3, fileDelay: 0.5 },
  { from: CUP, first: 'build_btn', next: 'back', pause: 0.3, fileDelay: 0.5 },
  // The build window is still loading when the player opens it again in the cup's room.
  {
    from: ['item_cup', 'close_btn'],
    first: 'build_btn',
    next: 'item_cup',
    pause: 0.3,
    fileDelay: 12,
    afterwards: ['initiate_btn|begin_btn', 'item_room', 'build_btn', 'build_room_view/view_node/container/close_btn'],
  },
  // The first button starts the talk of a commission.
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
/** Paths of the buttons in each place. The keys are the entries of `PLACES`. */
const buttons = new Map<readonly string[], readonly string[]>();
/** Seconds of game time in all visits together. */
let played = 0;
/** Storage of the browser after the first visit. */
const browserStorage = new Map<string, string>();

/**
 * Runs `play` on a new browser page. If `isSaved` is true, later visits continue with the player's save from this
 * visit.
 */
async function visit<T>(start: number, play: (visit: Visit) => Promise<T>, isSaved = false): Promise<T> {
  // Resets the modules, because a new browser page would load them again.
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
  const game = new HeadlessGame(environment);
  const { random } = Math;
  Math.random = seededRandom(1);
  try {
    await game.open();
    const navigator = new GameNavigator(game);
    await navigator.loadWindowCode();
    await navigator.goHome();
    // Leaves time for automatic windows to open.
    await game.wait(3);
    await navigator.goHome();
    return await play({ game, navigator, environment });
  } finally {
    Math.random = random;
    played += game.playedSeconds;
    await game.close();
    await environment.server.stop();
    if (isSaved) {
      for (const [key, value] of environment.store.values) browserStorage.set(key, value);
      // The session ends with the server.
      browserStorage.delete('com.socket.colysues.reconnect.info');
    } else rmSync(today, { recursive: true });
  }
}

function testPair({ from, first, next, pause, fileDelay, holdSeconds = 0, afterwards = [] }: Pair): Promise<string[]> {
  return visit(KITCHEN_DAY, async ({ game, navigator }) => {
    const { findButton } = await import('./GameNavigator');
    // Position of the `next` button in the room. If the button can't be tapped later, the test taps this position, like
    // a player who remembers it.
    const known = findButton(next);
    await navigator.follow(from);
    const place = await navigator.waitForButton(first);
    const other = findButton(next) ?? known;
    game.fileDelay = fileDelay;
    if (pause) {
      await game.tap(place);
      await game.wait(pause - 0.2);
      await game.tap(other ?? (await navigator.waitForButton(next)), holdSeconds);
    } else {
      await game.tapBetweenFrames(place);
      await game.tapBetweenFrames(other ?? expect.fail(`There is no button ${next} beside ${first}`));
    }
    await game.wait(4);
    game.fileDelay = 0;
    await navigator.follow(afterwards);
    return [...(await navigator.findDifferences(knownPlaces)), ...(game.logged.error ?? [])];
  });
}

beforeAll(async () => {
  // Visits all places, and stores their buttons and descriptions. Runs twice, because some windows open only on the
  // first visit.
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

test.each(PAIRS)(
  'opens only what was tapped: $first, then $next after $pause s, with files that take $fileDelay s',
  async (pair) => {
    expect(await testPair(pair)).toEqual([]);
  },
);

test.each(PAIRS)(
  'opens only what was tapped: $first, then $next before the next frame, with files that take $fileDelay s',
  async (pair) => {
    expect(await testPair({ ...pair, pause: 0 })).toEqual([]);
  },
);

test('does not press a button if a window opens above it before the finger is lifted', async () => {
  await visit(KITCHEN_DAY, async ({ game, navigator }) => {
    const [{ Entry }, { findButton }, { WindowOpener }] = await Promise.all([
      import('#framework/Entry'),
      import('./GameNavigator'),
      import('./WindowOpener'),
    ]);
    const windows = new WindowOpener(game);
    const store = Entry.getController('StoreViewController') ?? expect.fail();
    const button = await navigator.waitForButton('store');
    const faults: string[] = [];
    for (const [name, window] of windows.all) {
      const finger = game.press(button);
      const hasCome = await windows.open(name);
      const isBeside = findButton('store')?.path.includes('/status_bar_view/') ?? false;
      game.lift(finger, button);
      await game.wait(0.2);
      if (hasCome && store.isViewVisible && !isBeside) faults.push(`${name} is open above the store`);
      // Not a fault if the window has a mask, because a mask cancels all touches.
      const isCut = isBeside && !store.isViewVisible && !window.getView()?.viewOptions?.showMask;
      if (hasCome && isCut) faults.push(`${name} does not cover the button, but cancels the touch`);
      await windows.close();
    }
    expect(faults).toEqual([]);
  });
});

test('returns from the store to the room if the cooking contest has ended', async () => {
  await visit(CONTEST_END - 60_000, async ({ game, navigator }) => {
    await navigator.follow([...KITCHEN, 'store']);
    await game.wait(90);
    expect(await navigator.findDifferences(knownPlaces)).toEqual([]);
  });
});

test("lets the player continue during the reward animation after an event's room was shared", async () => {
  await visit(EVENT_ROOM, async ({ game, navigator, environment }) => {
    const [{ Entry }, { completeRoom, roomCompletionInfo }] = await Promise.all([
      import('#framework/Entry'),
      import('#rooms/flows/completeRoom'),
    ]);
    const rooms = Entry.getController('RoomViewController') ?? expect.fail();
    const room = Entry.getController('ChapterActivityController')?.activityRoomId ?? expect.fail();
    void rooms.tryChangeRoom(room);
    await game.wait(4);
    await navigator.goHome();
    // Starts the celebration that usually follows the last piece of furniture.
    void completeRoom(rooms, roomCompletionInfo(room));
    await navigator.waitForButton('share_btn');
    await game.wait(1);
    await game.tap(await navigator.waitForButton('share_btn'));
    game.host.events.emit('hide');
    environment.clock.forward(30_000);
    game.host.events.emit('show');
    await game.wait(0.5);
    await game.tap(await navigator.waitForButton('pass_btn'));
    await game.wait(8);
    expect(await navigator.findDifferences(knownPlaces)).toEqual([]);
  });
});

/**
 * Combines any two buttons of the same place with several pauses. Returns the part of these pairs that this run tests,
 * in random order.
 */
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

test.runIf(LONG)('leaves each place as it was after any two quick taps', { timeout: 86_400_000 }, async () => {
  const faults: string[] = [];
  const pairs = allPairs();
  let met = 0;
  for (const pair of pairs) {
    if (played > HOURS * 3600) break;
    met++;
    // Not a fault if a button is missing, because some buttons are not always there.
    const found = await testPair(pair).catch((error: Error) =>
      /^There is no/.test(error.message) ? [] : [error.message],
    );
    if (!found.length) continue;
    faults.push(`${JSON.stringify(pair)}: ${found.join('; ')}`);
    console.log(faults.at(-1));
  }
  console.log(`Tested ${met} of ${pairs.length} pairs.`);
  expect(faults).toEqual([]);
});
