import { existsSync, mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { type BrowserContext, chromium, type Page } from 'playwright';
import sharp, { type OverlayOptions } from 'sharp';
import { checkServer } from './checkServer.mjs';
import { launchOptions } from './chromium.mjs';
import { startGame, startPage } from './dev';
import { eventsBesideLeague } from './openEvents';
import { EVENT_OPTIONS, withEventOptions } from './players/eventOptions';
import { createPlayerSave, PLAYER_OPTIONS } from './players/playerOptions';
import { withoutWebGL2 } from './withoutWebGL2';

/*
 * `npm run screenshot -- [OPTIONS] STEP...` plays the game by a script and takes screenshots. It uses a new server and
 * account.
 *
 * Options:
 * - `--level 8 --guides done --stars 40`: the player's progress. tools/players/playerOptions.ts lists all such options.
 * Without them, a new player starts
 * - `--story`: a new player starts with the opening story
 * - `--event 45`: opens an event by its number in content/events.json. tools/players/eventOptions.ts lists options for
 * progress in it
 * - `--size 750x1334`, `--ratio 1`: size and device pixel ratio of the page
 * - `--data FOLDER`: stores the player in this folder, or continues with the player who is already there. The new server
 * reads the changed tables, mails and calendar
 * - `--server http://localhost:3000`: plays on your own game server. `npm start -- --help` says more
 * - `--source`: serves the source files, so "eval" can import them
 * - `--webgl1`: disables WebGL 2, as on old phones
 * - `--log`: prints the whole console of the browser, such as the calls of a simulated app
 *
 * Steps, each in quotation marks:
 * - "wait 2": waits for 2 seconds
 * - "until NAME": waits until a node is visible
 * - "idle": waits until loading and short animations have ended
 * - "alone": closes automatic windows, and waits like "idle"
 * - "shot FILE": takes a screenshot
 * - "sheet FILE": takes a screenshot with the sizes of a phone, a long phone and a tablet side by side
 * - "tap NAME", "touch X Y", "drag NAME NAME", "swipe X Y X Y"
 * - "forward 3600": moves the time forward by an hour
 * - "reload", "offline", "online"
 * - "find NAME", "state", "eval EXPRESSION": print a result
 * - "server writeMail ["uid", {...}]": uses a control of the server (server/http/ControlEndpoint.ts). "uid" becomes the
 * id of the player
 *
 * Steps that need `--source`:
 * - "show NAME DATA", "hide NAME": open and close the window of NAMEViewController
 * - "windows": prints why automatic windows have not opened
 * - "eval EXPRESSION" can also use `Entry`
 */

interface Handle {
  find(name: string): readonly { readonly visible: boolean }[];
  tap(path: string): unknown;
  drag(from: string, to: string): unknown;
  state(): unknown;
  idle(): unknown;
  clock: { forward(seconds: number): unknown };
}

const { values, positionals: words } = parseArgs({
  allowPositionals: true,
  options: {
    ...PLAYER_OPTIONS,
    ...EVENT_OPTIONS,
    event: { type: 'string' },
    size: { type: 'string', default: '750x1334' },
    ratio: { type: 'string', default: '1' },
    data: { type: 'string' },
    server: { type: 'string' },
    source: { type: 'boolean', default: false },
    story: { type: 'boolean', default: false },
    webgl1: { type: 'boolean', default: false },
    log: { type: 'boolean', default: false },
  },
});
const [width = 750, height = 1334] = values.size.split('x').map(Number);
/** Warnings that are not printed. */
const EXPECTED_WARNINGS = /GL Driver Message|userDataSnapshotMd5 changed/;
/** Maximum time for a step to wait for the game. Playwright's default of 30 seconds is too short on a busy machine. */
const TIMEOUT_MS = 60_000;
/** Largest number of automatic windows that the step "alone" closes. */
const MAX_WINDOWS = 10;
/** Buttons that close automatic windows. The second one belongs to the gifts after a long absence. */
const CLOSE_BUTTONS: readonly string[] = ['close_btn', 'take_btn', 'reward_view/click_btn'];
/** The step "alone" ends when it has found no window this many times in a row. The next window may still be waiting. */
const EMPTY_LOOKS = 3;
const LOOK_PAUSE_MS = 500;
/** A phone, a long phone, and a tablet. */
const SHEET_SIZES = [
  { width: 750, height: 1334 },
  { width: 750, height: 1624 },
  { width: 1000, height: 1334 },
] as const;
/** Milliseconds until the game has adapted to a new size. */
const RESIZE_MS = 700;

/**
 * Takes a screenshot of the newest frame. Reading a pixel waits until this frame is drawn. On a busy machine, the
 * screenshot would otherwise show an older frame.
 */
async function takePicture(page: Page, path?: string): Promise<Buffer> {
  await page.evaluate(async () => {
    const canvas = document.querySelector('canvas');
    const card = canvas?.getContext('webgl2') ?? canvas?.getContext('webgl');
    card?.readPixels(0, 0, 1, 1, card.RGBA, card.UNSIGNED_BYTE, new Uint8Array(4));
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  });
  return page.screenshot(path === undefined ? {} : { path });
}

async function takeSheet(page: Page, path: string): Promise<void> {
  const pictures: OverlayOptions[] = [];
  let left = 0;
  for (const screen of SHEET_SIZES) {
    await page.setViewportSize(screen);
    await page.waitForTimeout(RESIZE_MS);
    const input = await sharp(await takePicture(page))
      .resize(screen)
      .toBuffer();
    pictures.push({ input, left, top: 0 });
    left += screen.width + 10;
  }
  await page.setViewportSize({ width, height });
  const size = { width: left, height: Math.max(...SHEET_SIZES.map((screen) => screen.height)) };
  const joined = sharp({ create: { ...size, channels: 3, background: '#ffffff' } }).composite(pictures);
  await joined.toFile(path);
}

/** Evaluates an expression that can use `Entry`. The page must be served from its source files. */
const evaluateInGame = (page: Page, expression: string): Promise<unknown> =>
  page.evaluate(`import('/src/framework/Entry.ts').then(async ({ Entry }) => (${expression}))`);

/** Waits until the game has started. Before that, `window.game` is the HTML element with the id "game". */
const waitForStart = (page: Page) =>
  page.waitForFunction(() => {
    const { game } = window as unknown as { game?: Partial<Handle> };
    return ['main_view', 'story_view'].some((first) => game?.find?.(first).length);
  });

const call = (page: Page, name: keyof Handle, ...args: readonly string[]): Promise<unknown> =>
  page.evaluate(
    ([method, rest]) => {
      const handle = (window as unknown as { game: Record<string, (...args: readonly string[]) => unknown> }).game;
      return handle[method]?.(...rest);
    },
    [name, args] as const,
  );

/** Closes a window. Returns false if none is open. */
async function closeWindow(page: Page): Promise<boolean> {
  const firstVisible = (names: readonly string[]) =>
    page.evaluate((all) => {
      const { game } = window as unknown as { game: Handle };
      return all.find((name) => game.find(name).some(({ visible }) => visible));
    }, names);
  const button = await firstVisible(CLOSE_BUTTONS);
  if (button) await call(page, 'tap', button);
  // Some automatic windows have no close button. A tap beside them closes them.
  else if (await firstVisible(['goto_btn', 'all_mask'])) await page.mouse.click(4, height / 2);
  else return false;
  return true;
}

const steps: Readonly<Record<string, (page: Page, rest: readonly string[]) => Promise<unknown>>> = {
  wait: (page, [seconds]) => page.waitForTimeout(Number(seconds) * 1000),
  until: async (page, [name = '']) => {
    // Before the game has started, `window.game` is the HTML element with the id "game", which has no `find`.
    const isSeen = (wanted: string) =>
      (window as unknown as { game?: Partial<Handle> }).game?.find?.(wanted).some(({ visible }) => visible) ?? false;
    await page.waitForFunction(isSeen, name).catch((cause: unknown) => {
      throw new Error(`No node "${name}" was visible within ${TIMEOUT_MS / 1000} seconds.`, { cause });
    });
  },
  idle: (page) => call(page, 'idle'),
  alone: async (page) => {
    await waitForStart(page);
    let closedWindows = 0;
    for (let emptyLooks = 0; emptyLooks < EMPTY_LOOKS; ) {
      await call(page, 'idle');
      if (await closeWindow(page)) {
        emptyLooks = 0;
        if (++closedWindows > MAX_WINDOWS) throw new Error(`More than ${MAX_WINDOWS} automatic windows have opened.`);
      } else {
        emptyLooks++;
        await page.waitForTimeout(LOOK_PAUSE_MS);
      }
    }
  },
  shot: (page, [path = 'look.png']) => takePicture(page, path),
  sheet: (page, [path = 'look.png']) => takeSheet(page, path),
  show: (page, [name, ...data]) =>
    evaluateInGame(page, `void Entry.getController('${name}ViewController').showView(${data.join(' ')})`),
  hide: (page, [name]) => evaluateInGame(page, `void Entry.getController('${name}ViewController').hideView()`),
  windows: async (page) =>
    console.log(await page.evaluate(`import('/src/activity/popups/reasons.ts').then((each) => each.latestReasons())`)),
  tap: async (page, [name = '']) => {
    const covered = await call(page, 'tap', name);
    if (covered) console.log(covered);
  },
  touch: (page, [x, y]) => page.mouse.click(Number(x), Number(y)),
  drag: (page, [from = '', to = '']) => call(page, 'drag', from, to),
  swipe: async (page, places) => {
    const [x = 0, y = 0, toX = 0, toY = 0] = places.map(Number);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(toX, toY, { steps: 12 });
    await page.mouse.up();
  },
  find: async (page, [name = '']) => console.log(JSON.stringify(await call(page, 'find', name))),
  state: async (page) => console.log(JSON.stringify(await call(page, 'state'))),
  forward: (page, [seconds]) =>
    page.evaluate((time) => (window as unknown as { game: Handle }).game.clock.forward(time), Number(seconds)),
  reload: (page) => page.reload(),
  offline: (page) => page.context().setOffline(true),
  online: (page) => page.context().setOffline(false),
  eval: async (page, rest) => {
    const words = rest.join(' ');
    console.log(JSON.stringify(await (values.source ? evaluateInGame(page, words) : page.evaluate(words))));
  },
};

/** Returns what the browser stored in an earlier run, for the new address of the page. */
function storedFor(address: string, file: string) {
  const { cookies, origins } = JSON.parse(readFileSync(file, 'utf8')) as Awaited<
    ReturnType<BrowserContext['storageState']>
  >;
  // The game logs in again, because the server of the earlier run may have stopped.
  const isKept = ({ name }: { name: string }) => !name.endsWith('.reconnect.info');
  const { origin } = new URL(address);
  return { cookies, origins: origins.map((each) => ({ origin, localStorage: each.localStorage.filter(isKept) })) };
}

async function look(): Promise<void> {
  await checkServer(values);
  const { data = mkdtempSync(join(tmpdir(), 'kiosk-')), server } = values;
  const browserFile = join(data, 'browser.json');
  const pageOptions = { port: 0, data, quiet: true, page: values.source ? 'source' : 'built' } as const;
  const game = server
    ? await startPage(server, pageOptions)
    : await startGame({
        ...pageOptions,
        played: await createPlayerSave(values),
        story: values.story,
        events: eventsBesideLeague(values.event),
      });
  const browser = await chromium.launch(launchOptions());
  try {
    const page = await browser.newPage({
      viewport: { width, height },
      deviceScaleFactor: Number(values.ratio),
      ...(existsSync(browserFile) && { storageState: storedFor(game.address, browserFile) }),
    });
    page.setDefaultTimeout(TIMEOUT_MS);
    // Draws only every third frame, because drawing is slow without a graphics card.
    await page.addInitScript(() => {
      const next = window.requestAnimationFrame.bind(window);
      window.requestAnimationFrame = (run) => next(() => next(() => next(run)));
    });
    if (values.webgl1) await page.addInitScript(withoutWebGL2);
    page.on('console', (line) => {
      const isProblem = ['error', 'warning'].includes(line.type()) && !EXPECTED_WARNINGS.test(line.text());
      if (values.log || isProblem) console.log(`${line.type()}: ${line.text().slice(0, 500)}`);
    });
    page.on('pageerror', (error) => console.log(`page error: ${error.stack ?? error.message}`));
    await page.goto(withEventOptions(game.address, values));
    const callServer = async ([name = '', ...rest]: readonly string[]): Promise<void> => {
      if (!game.server) throw new Error('Steps with "server" need the local game server.');
      const uid = game.server.accounts.all()[0]?.uid ?? '';
      const body = rest.join(' ').replace('"uid"', `"${uid}"`);
      const answer = await fetch(`${game.switches}/${name}`, { method: 'POST', body });
      console.log(`${name}: ${await answer.text()}`);
    };
    for (const step of words) {
      const [name = '', ...rest] = step.split(' ');
      if (name === 'server') {
        await callServer(rest);
        continue;
      }
      const run = steps[name];
      if (!run) throw new Error(`There is no step "${name}". Possible steps: ${Object.keys(steps).join(', ')}.`);
      await run(page, rest);
    }
    await page.context().storageState({ path: browserFile });
  } finally {
    await browser.close();
    await game.stop();
  }
}

look().then(
  () => process.exit(0),
  (error: unknown) => {
    console.error(error);
    process.exit(1);
  },
);
