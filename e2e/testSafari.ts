import assert from 'node:assert/strict';
import { join } from 'node:path';
import { failWithPicture } from './failWithPicture';
import { Newcomer, ORDER_STEP, pickProgress } from './Newcomer';
import { playScript } from './playScript';
import { SafariBrowser } from './safari/SafariBrowser';
import { SafariPlayer } from './safari/SafariPlayer';

/*
 * Plays the first tutorial in the engine of Safari. The player leaves the page, and returns to it by the back button. Then
 * the browser is killed, and must continue with the same progress.
 */

/** Number of lines of the browser's output that are printed if the test fails. */
const PRINTED_LINES = 40;

class SafariNewcomer extends Newcomer {
  async play(browser: SafariBrowser, address: string): Promise<void> {
    const { player } = this;
    await this.playFirstTutorial();

    await browser.evaluate(() => {
      Object.assign(window, { isOldPage: true });
    });
    await browser.goto(new URL('fonts/fonts.json', address).href);
    await browser.goBack();
    assert(await browser.evaluate(() => 'isOldPage' in window), 'The browser has loaded the page again.');
    await this.makeCookies(2);
    await this.waitForTutorialStep(ORDER_STEP);
    await this.onStage('first order ready after a return to the page');

    const before = pickProgress(await player.state());
    browser.kill();
    await browser.start();
    await browser.goto(address);
    await player.waitFor('main_view');
    await player.settle();
    assert.deepEqual(pickProgress(await player.state()), before);
    await this.onStage('progress kept after the browser was killed');
  }
}

playScript(async (_browser, { data, address }) => {
  const browser = await SafariBrowser.open(join(data, 'safari'));
  await browser.goto(address);
  const bot = new SafariNewcomer(new SafariPlayer(browser), async (stage) => console.log(`Reached: ${stage}`));
  try {
    await bot.play(browser, address);
  } catch (error) {
    console.error(browser.output.split('\n').slice(-PRINTED_LINES).join('\n'));
    await failWithPicture(browser, 'playing in the engine of Safari', error);
  }
  // The page reports a lost connection when the player returns to it.
  const errors = browser.output.split('\n').filter((line) => / CONSOLE ERROR (?!.*\[Socket)/.test(line));
  assert.deepEqual(errors, [], 'The page logged errors.');
});
