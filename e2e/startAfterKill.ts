import assert from 'node:assert/strict';
import { join } from 'node:path';
import type { RunningGame } from '#tools/dev';
import { openKillableBrowser } from './KillableBrowser';
import { FIRST_STEP } from './Newcomer';
import { Player } from './Player';

/**
 * Kills the browser of a new player as soon as the page has stored the account. The next start must find the account.
 * Chromium itself writes `localStorage` to the disk for the first time after a few seconds. Only the second start may ask
 * the browser to keep the data, because this can open a question to the player.
 */
export async function startAfterKill({ data, address }: RunningGame): Promise<void> {
  const open = async () => {
    const browser = await openKillableBrowser(join(data, 'killed newcomer'));
    const page = await browser.context.newPage();
    await page.addInitScript('StorageManager.prototype.persist = async () => Boolean((window.hasAsked = true))');
    await page.goto(address);
    return { browser, player: new Player(page), page };
  };
  const readAccount = () => localStorage.getItem('picnic-kiosk.com.socket.account');
  const hasAsked = () => 'hasAsked' in window;

  const first = await open();
  const account = await first.page.waitForFunction(readAccount);
  const before = await account.jsonValue();
  await first.player.pause(0.5);
  assert(!(await first.page.evaluate(hasAsked)), 'The game has asked a new player to keep its data.');
  await first.browser.kill();

  const next = await open();
  await next.player.until('the tutorial starts', async () => (await next.player.state()).guide === FIRST_STEP);
  const after = await next.page.evaluate(readAccount);
  assert(await next.page.evaluate(hasAsked), 'The game has not asked the browser to keep its data.');
  await next.browser.kill();
  assert.equal(after, before, 'The player has a new account after the browser was killed.');
  console.log('Passed: the browser is killed as soon as a new player has an account.');
}
