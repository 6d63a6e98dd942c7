import { mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildMini, RUNTIMES, type RuntimeName } from '#tools/mini/build';
import { playScript } from './playScript';

/*
 * Starts the build for a mini-game runtime where there is no page, and waits until a newcomer stands in his room:
 * `npx tsx e2e/mini.ts wechat out.png`.
 */

const [name = 'wechat', shot] = process.argv.slice(2);
const FILES: Readonly<Record<string, string>> = { 'page.html': 'text/html', 'runtime.js': 'text/javascript' };

playScript(5, async (browser, game) => {
  const server = game.address.replace(/\/$/, '');
  const { code } = await buildMini(name as RuntimeName, { server, folder: mkdtempSync(join(tmpdir(), 'mini-')) });
  const page = await browser.newPage({ viewport: { width: 375, height: 667 }, deviceScaleFactor: 2 });
  await page.context().route('**/mini/*', (route) => {
    const file = new URL(route.request().url()).pathname.slice('/mini/'.length);
    const contentType = FILES[file];
    if (!contentType) return route.fulfill({ body: code, contentType: 'text/javascript' });
    return route.fulfill({ body: readFileSync(new URL(`mini/${file}`, import.meta.url), 'utf8'), contentType });
  });
  const lines: string[] = [];
  page.on('console', (message) => lines.push(`${message.type()} ${message.text()}`));
  await page.goto(`${server}/mini/page.html?object=${RUNTIMES[name as RuntimeName].object}`);
  try {
    await page.waitForEvent('console', {
      predicate: (message) => message.text().includes('guide_new'),
      timeout: 60_000,
    });
  } catch (error) {
    console.error(lines.slice(-40).join('\n'));
    throw error;
  } finally {
    if (shot) await page.screenshot({ path: shot });
  }
});
