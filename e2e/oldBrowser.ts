import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser } from 'playwright';
import type { Play } from '#tools/dev';
import { withoutWebGL2 } from '#tools/withoutWebGL2';
import { explain } from './failWithPicture';
import { isIn } from './interruptedLogins';
import { PHONE } from './interruptedPlays';
import { Player } from './Player';

/** Milliseconds after which the page would have given up scripts of whose end it does not hear. */
const GIVEN_UP = 45_000;

/** What Safari 14 lacks and the game or its libraries might call, by the object that has it elsewhere. */
const LACKING = {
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

/** A newcomer gets in with a browser as old as any on which the game plays, and nothing lies over his game later. */
export async function startOld(browser: Browser, game: Play): Promise<void> {
  const phone = await browser.newContext(PHONE);
  const losses = Object.entries(LACKING).flatMap(([owner, names]) =>
    names.split(' ').map((name) => `delete (${owner})['${name}'];`),
  );
  await phone.addInitScript(losses.join('\n'));
  await phone.addInitScript(withoutWebGL2);
  const page = await phone.newPage();
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  try {
    await page.goto(withoutWord(game));
    const player = new Player(page);
    await player.until('he is in', () => isIn(player));
    await page.waitForFunction((end) => performance.now() > end, GIVEN_UP, { timeout: GIVEN_UP });
    assert.equal(await page.textContent('#message'), '');
    assert.deepEqual(errors, []);
  } catch (error) {
    await explain(page, 'the browser is old', error);
  } finally {
    await phone.close();
  }
  console.log('Came in with an old browser.');
}

/** The page for a browser that does not know the word by which scripts are announced. */
function withoutWord({ data, address }: Play): string {
  const folder = join(data, 'page');
  const html = readFileSync(join(folder, 'index.html'), 'utf8');
  writeFileSync(join(folder, 'old.html'), html.replaceAll('modulepreload', 'unknown-word'));
  return `${address}old.html`;
}
