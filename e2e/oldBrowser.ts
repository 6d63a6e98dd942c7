import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser } from 'playwright';
import type { RunningGame } from '#tools/dev';
import { withoutWebGL2 } from '#tools/withoutWebGL2';
import { failWithPicture } from './failWithPicture';
import { isInGame } from './interruptedLogins';
import { PHONE } from './interruptedPlays';
import { Player } from './Player';

/** Longer than the timeout after which the page offers to reload. */
const GIVE_UP_MS = 45_000;

/**
 * Methods and objects that Safari 14 lacks, and that the game or its libraries might use. The keys are the objects that
 * have them in newer browsers.
 */
const MISSING_FEATURES = {
  'Array.prototype': 'at findLast findLastIndex toReversed toSorted toSpliced with',
  'Object.getPrototypeOf(Uint8Array.prototype)': 'at findLast findLastIndex toReversed toSorted with',
  'String.prototype': 'at isWellFormed toWellFormed',
  Object: 'hasOwn groupBy',
  Promise: 'withResolvers try',
  AbortSignal: 'any timeout',
  'AbortSignal.prototype': 'throwIfAborted',
  URL: 'canParse parse',
  'Crypto.prototype': 'randomUUID',
  'Navigator.prototype': 'connection locks userActivation vibrate',
  'Element.prototype': 'checkVisibility',
  'HTMLImageElement.prototype': 'fetchPriority',
  'HTMLLinkElement.prototype': 'fetchPriority',
  'CanvasRenderingContext2D.prototype': 'letterSpacing roundRect textRendering',
  globalThis:
    'BroadcastChannel CompressionStream createImageBitmap OffscreenCanvas requestIdleCallback structuredClone',
};

/**
 * Starts the game in a browser without newer features and AVIF pictures. The room or the story must open, without errors, and no message
 * may cover it later.
 */
export async function startInOldBrowser(browser: Browser, game: RunningGame): Promise<void> {
  const phone = await browser.newContext(PHONE);
  const deletions = Object.entries(MISSING_FEATURES).flatMap(([owner, names]) =>
    names.split(' ').map((name) => `delete (${owner})['${name}'];`),
  );
  await phone.addInitScript(deletions.join('\n'));
  await phone.addInitScript(withoutWebGL2);
  // Some iPhones choose AVIF pictures and cannot decode them.
  await phone.route('**/*.avif', (route) => route.fulfill({ contentType: 'image/avif', body: 'unknown encoding' }));
  const page = await phone.newPage();
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  page.on('console', (message) => {
    if (message.text().includes('Uncaught error:')) errors.push(message.text());
  });
  try {
    await page.goto(withoutModulePreload(game));
    const player = new Player(page);
    await player.until('the game is open', () => isInGame(player));
    await page.waitForFunction((end) => performance.now() > end, GIVE_UP_MS, { timeout: GIVE_UP_MS });
    assert.equal(await page.textContent('#message'), '');
    assert.deepEqual(errors, []);
  } catch (error) {
    await failWithPicture(page, 'starting in an old browser', error);
  } finally {
    await phone.close();
  }
  console.log('Passed: start in an old browser.');
}

/**
 * Creates a copy of the page in which `modulepreload` has no effect, as in an old browser. Returns the address of the
 * copy.
 */
function withoutModulePreload({ data, address }: RunningGame): string {
  const folder = join(data, 'page');
  const html = readFileSync(join(folder, 'index.html'), 'utf8');
  writeFileSync(join(folder, 'old.html'), html.replaceAll('modulepreload', 'unknown-word'));
  return `${address}old.html`;
}
