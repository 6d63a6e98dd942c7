import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContext, chromium } from 'playwright';
import type { SaveParts } from '#server/save/saveParts';
import { launchOptions } from '../chromium.mjs';
import { startGame } from '../dev';
import { createPlayerSave } from '../players/playerOptions';
import { logProgress } from './logProgress';
import { buildPlainPage, IS_PLAIN_PAGE_VISIBLE, LOADED_PICTURES, plainPageAddress } from './plainPage';

/** Loading times of two visits in milliseconds. During the first visit, all files must be downloaded. */
export interface Waits {
  readonly first: number;
  readonly again: number;
}

/** Loading times of the game, and of a plain PixiJS page with the same pictures. */
export interface PhoneWaits {
  readonly game: Waits;
  readonly plain: Waits;
}

/** Loading times on an average phone. */
export interface PhoneFigures {
  /** Time until the tutorial starts for a new player. */
  readonly newcomer: PhoneWaits;
  /** Time until a player of level 20 sees the room. */
  readonly room: PhoneWaits;
}

const SCREEN = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 3, isMobile: true, hasTouch: true };
/**
 * Factor by which the processor is slowed down, to simulate an average phone. `NETWORK` simulates slow 4G with 1.6
 * Mbit/s.
 */
const CPU_SLOWDOWN = 6;
const NETWORK = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 };
const TIMEOUT_MS = 90_000;
/** Number of measurements. The shortest times count. */
const ROUNDS = 5;

/** The page removes its own loading screen when the game is visible. */
const IS_GAME_VISIBLE = `!document.getElementById('start')`;
const IS_TUTORIAL_VISIBLE = `${IS_GAME_VISIBLE} && window.game?.state?.().guide !== undefined`;
const IS_IN_ROOM = `${IS_GAME_VISIBLE} && window.game?.find?.('drawer_btn').some(({ visible }) => visible) && !game.find('splash').length`;

export async function measurePhone(rounds = ROUNDS): Promise<PhoneFigures> {
  // As on phones, there is no sound before the first touch.
  const browser = await chromium.launch(launchOptions('--autoplay-policy=document-user-activation-required'));
  try {
    logProgress('the first visit on an average phone');
    const newcomer = await measure(browser, IS_TUTORIAL_VISIBLE, rounds);
    logProgress('the room of level 20 on an average phone');
    const played = await createPlayerSave({ level: '20', guides: 'done' });
    return { newcomer, room: await measure(browser, IS_IN_ROOM, rounds, played) };
  } finally {
    await browser.close();
  }
}

async function measure(browser: Browser, isThere: string, rounds: number, played?: SaveParts): Promise<PhoneWaits> {
  const data = mkdtempSync(join(tmpdir(), 'kiosk-phone-'));
  const game = await startGame({ port: 0, data, quiet: true, page: 'built', ...(played && { played }) });
  try {
    await buildPlainPage(join(data, 'page'));
    let pictures: readonly string[] = [];
    const times = { game: [] as Waits[], plain: [] as Waits[] };
    for (let round = 0; round < rounds; round++) {
      const visit = await visitTwice(browser, game.address, isThere, LOADED_PICTURES);
      pictures = visit.result as readonly string[];
      times.game.push(visit.waits);
      const plain = plainPageAddress(game.address, pictures);
      times.plain.push((await visitTwice(browser, plain, IS_PLAIN_PAGE_VISIBLE)).waits);
    }
    return { game: shortest(times.game), plain: shortest(times.plain) };
  } finally {
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}

/** Returns the shortest times, because other programs on the machine can only make them longer. */
const shortest = (waits: readonly Waits[]): Waits => ({
  first: Math.min(...waits.map(({ first }) => first)),
  again: Math.min(...waits.map(({ again }) => again)),
});

/** Measures two visits of a page. `result` is the value of `expression` in the page during the first visit. */
async function visitTwice(browser: Browser, address: string, isThere: string, expression = 'undefined') {
  const context = await browser.newContext(SCREEN);
  try {
    const { wait: first, result } = await visit(context, address, isThere, expression);
    const { wait: again } = await visit(context, address, isThere, expression);
    return { waits: { first, again }, result };
  } finally {
    await context.close();
  }
}

async function visit(context: BrowserContext, address: string, isThere: string, expression: string) {
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  await devtools.send('Network.enable');
  await devtools.send('Network.emulateNetworkConditions', NETWORK);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
  // Switches most console messages off, because sending them to Playwright takes time.
  await page.addInitScript(`for (const level of ['debug', 'info', 'log', 'warn']) console[level] = () => {};
  const look = setInterval(() => {
    if (!(${isThere})) return;
    clearInterval(look);
    window.waited = performance.now();
  }, 20);`);
  await page.goto(address, { waitUntil: 'commit' });
  const waited = await page.waitForFunction('window.waited', undefined, { timeout: TIMEOUT_MS, polling: 200 });
  const wait = Math.round((await waited.jsonValue()) as number);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  const result = await page.evaluate(expression);
  // Waits until the game has also loaded the files that it needs later, so that the second visit finds them in the
  // cache.
  await page.waitForLoadState('networkidle');
  await page.close();
  return { wait, result };
}
