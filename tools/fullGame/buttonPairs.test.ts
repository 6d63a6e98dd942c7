import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { shuffle } from '#framework/lists';
import { wishedPlayer } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { Household } from './GameEnvironment';
import type { Calm, Step, Surroundings } from './GameNavigator';
import type { Session } from './HeadlessGame';

interface Visit {
  readonly session: Session;
  readonly around: Surroundings;
  readonly household: Household;
}

interface Pair {
  readonly from: readonly Step[];
  readonly first: string;
  readonly next: string;
  /** Seconds from one touch to the other; 0 if both come between two frames, as on a phone that hangs. */
  readonly after: number;
  /** Seconds until a file comes. */
  readonly late: number;
  /** Seconds that the other finger rests where it touches. */
  readonly held?: number;
  /** What he goes on with at leisure. */
  readonly afterwards?: readonly Step[];
}

const LONG = process.env.SOAK_HOURS !== undefined;
const HOURS = Number(process.env.SOAK_HOURS ?? 0);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Which of how many processes this one is. */
const [PART = 1, PARTS = 1] = (process.env.SOAK_PART || '1/1').split('/').map(Number);

/** A day of the calendar with a kitchen, the end of that, and a day with a room of an event. */
const [TODAY, CONTEST_ENDS, EVENT_ROOM] = [calendarDay(16), calendarDay(20.5), calendarDay(37)];
const KITCHEN = ['center_button', 'goto_btn'];
const CUP = ['item_cup', 'initiate_btn|begin_btn'];
/** The ways from home to all places. */
const WAYS: readonly (readonly string[])[] = [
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
const ALONG_ORDERS = [
  { x: 60, y: 1048 },
  { x: 700, y: 1048 },
] as const;

const PAIRS: readonly Pair[] = [
  { from: [], first: 'tour_btn', next: 'store', after: 0.2, late: 0.3, held: 1 },
  { from: [], first: 'tour_btn', next: 'item_cup', after: 0.2, late: 0.3, held: 1 },
  { from: [], first: 'tour_btn', next: 'center_button', after: 0.2, late: 0.3, held: 1 },
  { from: [], first: 'item_rank', next: 'store', after: 1, late: 0 },
  { from: [], first: 'item_rank', next: 'diamond_layer', after: 1.5, late: 0 },
  { from: [], first: 'tour_btn', next: 'store', after: 0.3, late: 0.5 },
  { from: [], first: 'tour_btn', next: 'diamond_layer', after: 0.2, late: 0.3 },
  { from: [], first: 'tour_btn', next: 'center_button', after: 0.3, late: 0.3, afterwards: ['goto_btn'] },
  { from: [], first: 'build_btn', next: 'item_board', after: 0.2, late: 0.5 },
  { from: ['center_button'], first: 'goto_btn', next: 'item_rank', after: 0.2, late: 0.3 },
  { from: ['center_button'], first: 'goto_btn', next: 'item_card', after: 0.2, late: 1 },
  { from: KITCHEN, first: 'store', next: 'back_btn', after: 0.3, late: 0.5 },
  { from: ['drawer_btn'], first: 'content/theme', next: 'item_board', after: 0.5, late: 0.5 },
  // To the tent of the wishes.
  { from: ['item_card'], first: 'activity_btn 3', next: 'item_board', after: 0.3, late: 0.5 },
  { from: CUP, first: 'build_btn', next: 'back', after: 0.3, late: 0.5 },
  // Its window is still on its way when he asks for it in the other house.
  {
    from: ['item_cup', 'close_btn'],
    first: 'build_btn',
    next: 'item_cup',
    after: 0.3,
    late: 12,
    afterwards: ['initiate_btn|begin_btn', 'item_room', 'build_btn', 'build_room_view/view_node/container/close_btn'],
  },
  // A friend asks for help.
  { from: ['item_board', ALONG_ORDERS], first: 'entrust_entrance/click', next: 'back_btn', after: 0.2, late: 0.5 },
  { from: ['item_board', ALONG_ORDERS, ALONG_ORDERS], first: 'magic_view', next: 'item_board', after: 0.8, late: 0 },
];

const calm: Calm = new Map();
const folder = mkdtempSync(join(tmpdir(), 'pairs-'));
/** What can be touched at the end of each way. */
const buttons = new Map<readonly string[], readonly string[]>();
/** Seconds. */
let played = 0;
/** What the browser keeps. */
const kept = new Map<string, string>();

/** A page of its own, on the same morning of the same life: much goes wrong only where a window opens for the first time. */
async function visit<T>(start: number, play: (visit: Visit) => Promise<T>, isKept = false): Promise<T> {
  // Each page loads its own modules, as a browser does.
  vi.resetModules();
  const [{ Session }, { Surroundings }] = await Promise.all([import('./HeadlessGame'), import('./GameNavigator')]);
  const today = isKept ? folder : mkdtempSync(join(tmpdir(), 'pair-'));
  if (!isKept) cpSync(folder, today, { recursive: true });
  const save = await wishedPlayer({ level: '20', guides: 'done', diamonds: '3000', stars: '500', energy: '300' });
  const household = new Household(today, { played: save, playMoney: true, start });
  for (const [key, value] of kept) household.store.set(key, value);
  await household.server.start();
  const session = new Session(household);
  const { random } = Math;
  Math.random = seededRandom(1);
  try {
    await session.open();
    const around = new Surroundings(session);
    await around.loadCode();
    await around.goHome();
    // Whatever opens by itself comes when nobody touches anything.
    await session.wait(3);
    await around.goHome();
    return await play({ session, around, household });
  } finally {
    Math.random = random;
    played += session.played;
    await session.close();
    await household.server.stop();
    if (isKept) for (const [key, value] of household.store.values) kept.set(key, value);
    else rmSync(today, { recursive: true });
  }
}

function meet({ from, first, next, after, late, held = 0, afterwards = [] }: Pair): Promise<string[]> {
  return visit(TODAY, async ({ session, around }) => {
    const { see } = await import('./GameNavigator');
    // Where a tab stands he knows before it is in sight again.
    const known = see(next);
    await around.follow(from);
    const place = await around.find(first);
    const other = see(next) ?? known;
    session.lateness = late;
    if (after) {
      await session.tap(place);
      await session.wait(after - 0.2);
      await session.tap(other ?? (await around.find(next)), held);
    } else {
      await session.tapBetweenFrames(place);
      await session.tapBetweenFrames(other ?? expect.fail(`There is no ${next} to touch beside ${first}`));
    }
    await session.wait(4);
    session.lateness = 0;
    await around.follow(afterwards);
    return [...(await around.faults(calm)), ...(session.logged.error ?? [])];
  });
}

beforeAll(async () => {
  // Whatever speaks of itself once does so now.
  const goEverywhere = async ({ around }: Visit) => {
    const { touchable } = await import('./GameNavigator');
    for (const way of WAYS) {
      await around.follow(way);
      await around.learn(calm);
      buttons.set(way, touchable());
      await around.goHome();
    }
  };
  await visit(TODAY, goEverywhere, true);
  calm.clear();
  await visit(TODAY, goEverywhere);
});

afterAll(() => rmSync(folder, { recursive: true }));

test.each(PAIRS)('$first, then $next after $after s, with files $late s late', async (pair) => {
  expect(await meet(pair)).toEqual([]);
});

test.each(PAIRS)('$first, then $next before the next frame, with files $late s late', async (pair) => {
  expect(await meet({ ...pair, after: 0 })).toEqual([]);
});

test('a finger that rests while something comes does not press what lies beneath it then', async () => {
  await visit(TODAY, async ({ session, around }) => {
    const [{ Entry }, { see }, { Windows }] = await Promise.all([
      import('#framework/Entry'),
      import('./GameNavigator'),
      import('./WindowOpener'),
    ]);
    const windows = new Windows(session);
    const store = Entry.getController('StoreViewController') ?? expect.fail();
    const button = await around.find('store');
    const faults: string[] = [];
    for (const [name, window] of windows.all) {
      const finger = session.press(button);
      const hasCome = await windows.open(name);
      const isBeside = see('store')?.path.includes('/status_bar_view/') ?? false;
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
  await visit(CONTEST_ENDS - 60_000, async ({ session, around }) => {
    await around.follow([...KITCHEN, 'store']);
    await session.wait(90);
    expect(await around.faults(calm)).toEqual([]);
  });
});

test("an event's room is finished and shared, and its player goes on while the energy flies", async () => {
  await visit(EVENT_ROOM, async ({ session, around, household }) => {
    const [{ Entry }, { completeRoom: passRoom, roomCompletionInfo: passRoomInfo }] = await Promise.all([
      import('#framework/Entry'),
      import('#rooms/flows/completeRoom'),
    ]);
    const rooms = Entry.getController('RoomViewController') ?? expect.fail();
    const room = Entry.getController('ChapterActivityController')?.activityRoomId ?? expect.fail();
    void rooms.tryChangeRoom(room);
    await session.wait(4);
    await around.goHome();
    // As after its last piece of furniture.
    void passRoom(rooms, passRoomInfo(room));
    await around.find('share_btn');
    await session.wait(1);
    await session.tap(await around.find('share_btn'));
    session.host.events.emit('hide');
    household.clock.forward(30_000);
    session.host.events.emit('show');
    await session.wait(0.5);
    await session.tap(await around.find('pass_btn'));
    await session.wait(8);
    expect(await around.faults(calm)).toEqual([]);
  });
});

/** Every button of every place, and then every other one. */
function allPairs(): Pair[] {
  const random = seededRandom(SEED);
  const pairs = [...buttons].flatMap(([from, names]) =>
    names.flatMap((first) =>
      names.flatMap((next) =>
        [0, 0.2, 0.5, 0.8].map((after) => ({ from, first, next, after, late: random(), held: Math.round(random()) })),
      ),
    ),
  );
  return shuffle(pairs, random).filter((_, index) => index % PARTS === PART - 1);
}

test.runIf(LONG)('whatever is touched after whatever, all is as on a calm visit', { timeout: 86_400_000 }, async () => {
  const faults: string[] = [];
  const pairs = allPairs();
  let met = 0;
  for (const pair of pairs) {
    if (played > HOURS * 3600) break;
    met++;
    // Some buttons come and go.
    const found = await meet(pair).catch((error: Error) => (/^There is no/.test(error.message) ? [] : [error.message]));
    if (!found.length) continue;
    faults.push(`${JSON.stringify(pair)}: ${found.join('; ')}`);
    console.log(faults.at(-1));
  }
  console.log(`${met} of ${pairs.length} pairs`);
  expect(faults).toEqual([]);
});
