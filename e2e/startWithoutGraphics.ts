import type { Browser } from 'playwright';
import type { RunningGame } from '#tools/dev';
import { failWithPicture } from './failWithPicture';
import { isInGame } from './interruptedLogins';
import { PHONE } from './interruptedPlays';
import { Player } from './Player';

const NO_GRAPHICS = '画面没打开，关掉重新进来就好。还不行，就换个浏览器';

/**
 * Opens the page while the browser gives it no WebGL, as Chromium does in the background. The page must say what helps,
 * and open the game when there is WebGL again.
 */
export async function startWithoutGraphics(browser: Browser, { address }: RunningGame): Promise<void> {
  const phone = await browser.newContext(PHONE);
  const page = await phone.newPage();
  await page.addInitScript(() => {
    const { getContext } = HTMLCanvasElement.prototype;
    Object.assign(HTMLCanvasElement.prototype, {
      getContext(...options: Parameters<typeof getContext>) {
        const isRefused = options[0].startsWith('webgl') && !sessionStorage.getItem('has graphics');
        return isRefused ? null : getContext.apply(this, options);
      },
    });
  });
  const player = new Player(page);
  try {
    await page.goto(address);
    await player.until('the page says what helps', async () => (await page.textContent('#message')) === NO_GRAPHICS);
    const isReloaded = page.waitForEvent('load', { timeout: 0 });
    await page.evaluate(() => sessionStorage.setItem('has graphics', 'true'));
    await isReloaded;
    await player.until('the game is open', () => isInGame(player));
  } catch (error) {
    await failWithPicture(page, 'starting without graphics', error);
  } finally {
    await phone.close();
  }
  console.log('Passed: start without graphics.');
}
