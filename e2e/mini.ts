import { cpSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildMini, RUNTIMES, type RuntimeName } from '#tools/mini/build';
import { playScript } from './playScript';

/*
 * Starts the build for a mini-game runtime where there is no page: a newcomer comes in, and answers the guide by a touch.
 * `npx tsx e2e/mini.ts wechat out.png`.
 */

const [name = 'wechat', shot] = process.argv.slice(2);

playScript(
  async (browser, game) => {
    const folder = join(game.data, 'page/mini');
    await buildMini(name as RuntimeName, { server: game.address.replace(/\/$/, ''), folder });
    cpSync(fileURLToPath(new URL('mini', import.meta.url)), folder, { recursive: true });
    const page = await browser.newPage({ viewport: { width: 375, height: 667 }, deviceScaleFactor: 2 });
    const lines: string[] = [];
    page.on('console', (message) => lines.push(`${message.type()} ${message.text()}`));
    const { object } = RUNTIMES[name as RuntimeName];
    await page.goto(`${game.address}mini/page.html?object=${object}&time=${game.server.world.clock.now()}`);
    const guideSpeaks = () =>
      page.waitForEvent('console', { predicate: (message) => message.text().includes('guide_new'), timeout: 60_000 });
    let consent: NodeJS.Timeout | undefined;
    page.on('console', (message) => {
      // Some runtimes want the player's consent first; the right button of the window gives it.
      if (message.text().includes('Show view: PrivacyView'))
        consent = setTimeout(() => void page.mouse.click(257, 417), 2000);
    });
    try {
      await guideSpeaks();
      const next = guideSpeaks();
      const touches = setInterval(() => void page.mouse.click(190, 330), 1000);
      await next.finally(() => clearInterval(touches));
    } catch (error) {
      console.error(lines.slice(-40).join('\n'));
      throw error;
    } finally {
      clearTimeout(consent);
      if (shot) await page.screenshot({ path: shot });
    }
  },
  { trustChannels: true },
);
