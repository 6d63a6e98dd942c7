import { parseArgs } from 'node:util';
import { chromium } from 'playwright';
import { launchOptions } from '../chromium.mjs';
import { serveGallery } from './serve';

/*
 * `npm run gallery:shot -- PAGE... FILE.png` takes screenshots of gallery pages, such as "prefab/sample/wish". With
 * several pages, the file name needs a "%" for the name of the page.
 * - `--size 750x1334`, `--ratio 2`: size and device pixel ratio
 * - `--after 0.5`: seconds before the screenshot
 * - `--tap NODE`: taps a node first. Can be repeated
 */
/** Long, because the page loads all of its code file by file, which takes a while on a busy machine. */
const PAGE_TIMEOUT_MS = 180_000;
const USAGE = 'Expected a page, a .png file, and valid numbers. "npm run gallery:shot -- --help" lists the options.';

async function main(): Promise<void> {
  const { positionals, values } = parseArgs({
    allowPositionals: true,
    options: {
      size: { type: 'string', default: '750x1334' },
      ratio: { type: 'string', default: '1' },
      after: { type: 'string', default: '0.5' },
      tap: { type: 'string', multiple: true, default: [] },
    },
  });
  const out = positionals.at(-1);
  const [width = 0, height = 0] = values.size.split('x').map(Number);
  const ratio = Number(values.ratio);
  if (positionals.length < 2 || !out?.endsWith('.png') || !(width && height && ratio)) throw new Error(USAGE);
  const { server, address } = await serveGallery();
  const browser = await chromium.launch(launchOptions());
  try {
    const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: ratio });
    page.setDefaultTimeout(PAGE_TIMEOUT_MS);
    page.on('console', (message) => {
      if (['error', 'warning'].includes(message.type())) console.error(message.text());
    });
    for (const wanted of positionals.slice(0, -1)) {
      const name = wanted.replace(/^#/, '');
      await page.goto(`${address}#${name}`);
      await page.waitForFunction(`window.shown === ${JSON.stringify(name)}`);
      const message = await page.textContent('#message');
      if (message) throw new Error(message);
      for (const node of values.tap) await page.evaluate(`game.tap(${JSON.stringify(node)})`);
      await page.waitForTimeout(Number(values.after) * 1000);
      await page.screenshot({ path: out.replace('%', name.replaceAll(/[^\w-]+/g, '-')) });
    }
  } finally {
    await browser.close();
    await server.close();
  }
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
