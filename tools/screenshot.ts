import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { chromium, type Page } from 'playwright';
import sharp, { type OverlayOptions } from 'sharp';
import { chromiumPath } from './chromium.mjs';
import { startGame } from './dev';
import { eventsBesideLeague } from './openEvents';
import { EVENT_OPTIONS, withEventOptions } from './players/eventOptions';
import { createPlayerSave, PLAYER_OPTIONS } from './players/playerOptions';
import { withoutWebGL2 } from './withoutWebGL2';

/*
 * Plays the game by a script and takes pictures on the way, with a fresh account on a server of its own:
 *   npm run screenshot -- [--size 750x1334] [--ratio 1] [--data FOLDER] [--level 8 --guides done --stars 40 ...] STEP...
 * Without a level it begins as a newcomer, with `--story` at the opening story; players/playerOptions.ts has all that one can wish for. `--event 45` opens a live
 * event, by its number in content/events.json, with what belongs to it; players/eventOptions.ts tells what one can have in it. With --source, "eval" can import the game's files.
 * `--webgl1` shows the game as on a phone without WebGL 2.
 * `server writeMail ["uid", {...}]` turns a switch of the server, for the player at the page (server/http/ControlEndpoint.ts).
 * Steps, each one quoted argument: "wait 2" (seconds), "until NAME" (a node is seen), "idle", "alone" (idle, and what
 * has opened by itself is closed), "shot FILE", "tap NAME", "touch X Y",
 * "drag NAME NAME", "swipe X Y X Y", "forward 3600", "reload", "offline", "online", "find NAME", "state", "eval EXPRESSION",
 * "sheet FILE" (the usual phone, a long one and a tablet side by side); with --source also "show NAME DATA" and "hide NAME" for the window
 * of NAMEViewController, with any data, "windows" (why those that open by themselves did not), and `Entry` stands in what "eval" gets.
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
    data: { type: 'string', default: mkdtempSync(join(tmpdir(), 'kiosk-')) },
    source: { type: 'boolean', default: false },
    story: { type: 'boolean', default: false },
    webgl1: { type: 'boolean', default: false },
  },
});
const [width = 750, height = 1334] = values.size.split('x').map(Number);
/** Warnings that tell of no fault: each save step writes one. */
const EXPECTED_WARNINGS = /GL Driver Message|userDataSnapshotMd5 changed/;
/** Milliseconds until something has to be seen. */
const TIMEOUT_MS = 60_000;
/** More than ever open by themselves at one start. */
const MAX_WINDOWS = 10;
/** A phone, a long one, a tablet. */
const SHEET_SIZES = [
  { width: 750, height: 1334 },
  { width: 750, height: 1624 },
  { width: 1000, height: 1334 },
] as const;
/** Milliseconds until a screen stands in its new size. */
const RESIZE_MS = 700;

/** On a busy machine the page shows what the game drew seconds ago: reading a point of it waits for the newest frame. */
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

/** Runs an expression of the game's own, for a page that is served from its source. */
const evaluateInGame = (page: Page, expression: string): Promise<unknown> =>
  page.evaluate(`import('/src/framework/Entry.ts').then(async ({ Entry }) => (${expression}))`);

/** Before the game has started, the page's own element "game" stands there. */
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

const steps: Readonly<Record<string, (page: Page, rest: readonly string[]) => Promise<unknown>>> = {
  wait: (page, [seconds]) => page.waitForTimeout(Number(seconds) * 1000),
  until: async (page, [name = '']) => {
    // Before the game has started, the page's own element "game" stands there.
    const isSeen = (wanted: string) =>
      (window as unknown as { game?: Partial<Handle> }).game?.find?.(wanted).some(({ visible }) => visible) ?? false;
    await page.waitForFunction(isSeen, name, { timeout: TIMEOUT_MS }).catch((cause: unknown) => {
      throw new Error(`No node called "${name}" was seen within ${TIMEOUT_MS / 1000} seconds.`, { cause });
    });
  },
  idle: (page) => call(page, 'idle'),
  withLock: async (page) => {
    await waitForStart(page);
    for (let windows = 0; windows < MAX_WINDOWS; windows++) {
      await call(page, 'idle');
      const isSeen = async (name: string) =>
        ((await call(page, 'find', name)) as ReturnType<Handle['find']>).some(({ visible }) => visible);
      if (await isSeen('close_btn')) await call(page, 'tap', 'close_btn');
      // An invitation or a page of rules may have no cross: a touch beside it closes it.
      else if ((await isSeen('goto_btn')) || (await isSeen('all_mask'))) await page.mouse.click(4, height / 2);
      else return;
    }
    throw new Error(`After ${MAX_WINDOWS} windows there is still one to close.`);
  },
  shot: (page, [path = 'look.png']) => takePicture(page, path),
  takeSheet: (page, [path = 'look.png']) => takeSheet(page, path),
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

async function look(): Promise<void> {
  const page = values.source ? 'source' : 'built';
  const game = await startGame({
    port: 0,
    data: values.data,
    quiet: true,
    page,
    played: await createPlayerSave(values),
    story: values.story,
    events: eventsBesideLeague(values.event),
  });
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  try {
    const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: Number(values.ratio) });
    // A machine without a graphics card has better things to do than to paint each frame.
    await page.addInitScript(() => {
      const next = window.requestAnimationFrame.bind(window);
      window.requestAnimationFrame = (run) => next(() => next(() => next(run)));
    });
    if (values.webgl1) await page.addInitScript(withoutWebGL2);
    page.on('console', (line) => {
      if ((line.type() === 'error' || line.type() === 'warning') && !EXPECTED_WARNINGS.test(line.text()))
        console.log(`${line.type()}: ${line.text().slice(0, 500)}`);
    });
    page.on('pageerror', (error) => console.log(`page error: ${error.stack ?? error.message}`));
    await page.goto(withEventOptions(game.address, values));
    const callServer = async ([name = '', ...rest]: readonly string[]): Promise<void> => {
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
      if (!run) throw new Error(`There is no step "${name}"; known are ${Object.keys(steps).join(', ')}.`);
      await run(page, rest);
    }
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
