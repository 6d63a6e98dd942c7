import assert from 'node:assert/strict';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import type { BrowserContext } from 'playwright';
import { BundleBuildInfo } from '#framework/assets/BundleBuildInfo';
import { readPublishedRecord } from '#tools/describeBuild';
import { appRecord, buildAppPage, type RunningGame, recordFor } from '#tools/dev';
import { Customer } from './Customer';
import { openKillableBrowser } from './KillableBrowser';
import { moveItems, pickKeptProgress } from './moveItems';
import { Player } from './Player';
import { playScript } from './playScript';
import { setVisible } from './setVisible';

/*
 * Plays the game in simulated apps (e2e/apps): login, payment, video, the back button, and processes that the phone
 * kills after merges and after a purchase. At the end, a wrong build is copied to the web server, and removed. The page is
 * built and delivered as APPS.md describes.
 * `npm run test:apps -- [--shots FOLDER] [android taptap iphone ...]`. `SETTINGS=../app.json` replaces the example
 * settings.
 */

const APPS = fileURLToPath(new URL('apps', import.meta.url));
/** Address of the page in the app. No server has it. */
const ADDRESS = 'https://localhost/';
const LOGIN_BUTTONS = ['quick_login_btn', 'wx_login_btn', 'apple_login_btn', 'guest_login_btn'];
const ENERGY_WINDOW = 'plus_power_view';
const MERGE_SECONDS = 15;
/** Time that the app stays open with a wrong build. The game starts in it, and stores which build it uses. */
const SECONDS_WITH_WRONG_BUILD = 10;
const OTHER_SERVER = 'https://test.example';

const { values, positionals } = parseArgs({ options: { shots: { type: 'string' } }, allowPositionals: true });

interface InstalledApp {
  readonly name: string;
  /** Folder for the data of the browser. */
  readonly data: string;
  /** Folder with the files of the page. */
  readonly folder: string;
}

/** Delivers the page from `folder`, as the app does for its web view. */
const deliverPage = (context: BrowserContext, folder: string) =>
  context.route(`${ADDRESS}**`, (route) => {
    const { pathname } = new URL(route.request().url());
    const path = join(folder, pathname === '/' ? 'index.html' : decodeURIComponent(pathname));
    const isInApp = !pathname.startsWith('/resources/') && existsSync(path);
    return route.fulfill(isInApp ? { path, headers: { 'Cache-Control': 'no-cache' } } : { status: 404 });
  });

type RunningApp = Awaited<ReturnType<typeof openApp>>;

/** What the player does before the phone kills the app. Nothing of it may be lost. */
const LAST_ACTIONS: Readonly<Record<string, (app: RunningApp) => Promise<void>>> = {
  async 'after merges'({ page, player }) {
    await moveItems(player, MERGE_SECONDS);
    // Phones draw no frames of hidden apps. Otherwise, the board could still change after the test has read it.
    await page.evaluate(() => {
      window.requestAnimationFrame = () => 0;
    });
    await setVisible(page, false);
    await player.pause(1);
  },
  async 'after a purchase'({ player, customer }) {
    await moveItems(player, MERGE_SECONDS);
    await customer.payForDiamonds();
  },
};

/** Starts the app. `record` is the build record on the web server. */
async function startApp({ name, data, folder }: InstalledApp, record: string) {
  const { context, kill } = await openKillableBrowser(join(data, 'browser'));
  // Otherwise, the browser asks the player whether the page may use the servers on this machine.
  await context.grantPermissions(['local-network-access']);
  await deliverPage(context, folder);
  const headers = { 'Access-Control-Allow-Origin': '*' };
  await context.route('**/resources/web/bundle_build.txt?*', (route) => route.fulfill({ body: record, headers }));
  const page = await context.newPage();
  page.on('pageerror', (error) => console.error(`${name}: error of the page:`, error));
  await page.goto(ADDRESS);
  return { context, kill, page };
}

/** Starts the app, and logs in if the game asks for it. */
async function openApp(installed: InstalledApp, record: string) {
  const { name } = installed;
  const { context, kill, page } = await startApp(installed, record);
  const player = new Player(page);
  await player.until('the room is open', async () => {
    const find = async (node: string) => (await player.findVisible(node))[0];
    if (await find('main_view')) return true;
    const isAgreed = await find('toggle_btn/checked');
    const buttons = ['privacy_view/yes_btn', ...(isAgreed ? [] : ['toggle_btn']), ...LOGIN_BUTTONS];
    const next = (await Promise.all(buttons.map(find))).find(Boolean);
    if (next) await player.touch(next);
    await player.pause(1);
    return false;
  });
  await player.settle();
  const onStage = async (stage: string) => {
    console.log(`${name}: ${stage}`);
    if (values.shots) await page.screenshot({ path: join(values.shots, `${name}-${stage.replaceAll(' ', '-')}.png`) });
  };
  return { context, kill, page, player, customer: new Customer(player, onStage), onStage };
}

const readProgress = async ({ player }: RunningApp) => pickKeptProgress(await player.state());

async function playOn(name: string, game: RunningGame): Promise<void> {
  process.env.PUBLISHER = join(APPS, `${name}.ts`);
  process.env.SETTINGS ??= join(APPS, 'settings.json');
  const data = join(game.data, name);
  const installed = { name, data, folder: await buildAppPage(game, data) };
  const record = appRecord(game);
  let app = await openApp(installed, record);
  const { page, player, customer, onStage } = app;
  await onStage('logged in');

  await customer.buyDiamonds();
  await onStage('purchase delivered');
  await customer.watchVideo();
  await onStage('video rewarded');

  const pressBack = () => page.evaluate("dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))");
  const isOpen = async () => (await player.findVisible(ENERGY_WINDOW)).length > 0;
  await player.until('the back button closes all windows that have opened automatically', async () => {
    await pressBack();
    await player.tap('power_layer/plus');
    return player.within(3, isOpen);
  });
  await pressBack();
  await player.until('the back button closes the window', async () => !(await isOpen()));
  await onStage('window closed by the back button');

  for (const [when, act] of Object.entries(LAST_ACTIONS)) {
    await act(app);
    const before = await readProgress(app);
    await app.kill();
    app = await openApp(installed, record);
    const isMessageOpen = (await app.player.findVisible('common_view')).length > 0;
    assert(!isMessageOpen, 'The game shows a message after the start.');
    assert.deepEqual(await readProgress(app), before);
    await app.onStage(`nothing lost when killed ${when}`);
  }

  const before = await readProgress(app);
  await app.context.close();
  const timestamp = Date.now();
  const wrongRecords = {
    'the default addresses': Object.assign(new BundleBuildInfo(readPublishedRecord()), { timestamp }),
    'another server': recordFor(OTHER_SERVER, { resBaseUrl: `${OTHER_SERVER}/resources`, timestamp }),
  };
  for (const [addresses, wrongRecord] of Object.entries(wrongRecords)) {
    const { context, page: wrongPage } = await startApp(installed, `${wrongRecord}`);
    await wrongPage.waitForTimeout(SECONDS_WITH_WRONG_BUILD * 1000);
    await context.close();
    app = await openApp(installed, record);
    assert.deepEqual(await readProgress(app), before);
    await app.onStage(`plays on after the web server had a build with ${addresses}`);
    await app.context.close();
  }
}

playScript(
  async (_browser, game) => {
    for (const name of positionals.length ? positionals : ['android', 'taptap', 'iphone']) await playOn(name, game);
  },
  { trustChannels: true, page: 'content', player: { level: '12', guides: 'done' } },
);
