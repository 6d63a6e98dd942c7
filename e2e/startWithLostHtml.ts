import assert from 'node:assert/strict';
import type { Browser } from 'playwright';
import type { RunningGame } from '#tools/dev';
import { failWithPicture } from './failWithPicture';
import { isInGame } from './interruptedLogins';
import { PHONE } from './interruptedPlays';
import { RetryingPlayer } from './RetryingPlayer';

const TIMEOUT_SECONDS = 120;

/** Runs in the page. Every second it adds a script that can't be loaded. */
function addForeignScripts(): void {
  setInterval(() => {
    const script = document.createElement('script');
    script.src = 'http://localhost:1/statistics.js';
    document.head.append(script);
  }, 1000);
}

/**
 * Starts the game while half of the HTML is lost and foreign scripts fail. The game must open without a press of a
 * retry button.
 */
export async function startWithLostHtml(browser: Browser, { address }: RunningGame): Promise<void> {
  const phone = await browser.newContext(PHONE);
  await phone.addInitScript(addForeignScripts);
  const page = await phone.newPage();
  let loads = 0;
  await page.route(address, async (route) => {
    if (++loads > 1) return route.continue();
    const html = await (await route.fetch()).text();
    return route.fulfill({ contentType: 'text/html', body: html.slice(0, html.length / 2) });
  });
  const player = new RetryingPlayer(page, 0);
  try {
    await page.goto(address, { waitUntil: 'commit' });
    await player.until('the game is open', async () => loads > 1 && (await isInGame(player)), TIMEOUT_SECONDS);
    assert.equal(loads, 2);
    assert.equal(await page.textContent('#message'), '');
  } catch (error) {
    await failWithPicture(page, 'half of the HTML was lost', error);
  } finally {
    await phone.close();
  }
  console.log('Passed: half of the HTML was lost.');
}
