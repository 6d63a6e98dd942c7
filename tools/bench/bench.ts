import { existsSync } from 'node:fs';
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright';
import { createServer } from 'vite';
import type { BenchResults } from '../../src/hosts/web/bench/main';
import { launchOptions } from '../chromium.mjs';
import { budgets } from './budgets';
import { measureFirstLoad } from './firstLoad';
import { logProgress } from './logProgress';
import { measureEntrances } from './mainScreen';
import { measurePhone } from './phone';
import { measurePictures } from './pictures';
import { measureAllScreens, measureScreens } from './screens';

/*
 * `npm run bench` measures frame times, file sizes and loading times, and compares them with their limits. Loading times
 * have none.
 *
 * These options measure only a part, without limits:
 * - `--load`: the files of the first start
 * - `--frames`: frames, windows, saves and entrances
 * - `--phone`: an ordinary phone
 * - `--screens "card album"`: large screens. tools/bench/screens.ts lists their names
 *
 * `--json` prints the result for other programs.
 */

const ROOT = fileURLToPath(new URL('../../', import.meta.url));
const CONTENT = join(ROOT, 'dist', 'content');

/** Returns the URL of each bundle's folder, from the lists of the content build. */
async function bundleFolders(): Promise<Record<string, string>> {
  const assets = join(CONTENT, 'assets');
  const folders: Record<string, string> = {};
  for (const file of await readdir(assets)) {
    if (!/^(remote_)?bundle_infos_/.test(file)) continue;
    const root = file.startsWith('remote_') ? '/resources/web/remote' : '/assets';
    for (const line of (await readFile(join(assets, file), 'utf8')).split('\n')) {
      const [name, tag] = line.split('|');
      if (name && tag) folders[name] = `${root}/${name}_${tag}`;
    }
  }
  return folders;
}

async function measure(): Promise<BenchResults> {
  logProgress('frames, windows and saves');
  if (!existsSync(join(CONTENT, 'assets'))) throw new Error('There is no content yet: run "npm run content" first.');
  const server = await createServer({
    root: ROOT,
    logLevel: 'error',
    // Only pages with these headers get a clock that is precise enough.
    server: {
      port: 0,
      hmr: false,
      headers: { 'Cross-Origin-Opener-Policy': 'same-origin', 'Cross-Origin-Embedder-Policy': 'require-corp' },
    },
  });
  await server.listen();
  const browser = await chromium.launch(launchOptions('--js-flags=--expose-gc', '--enable-precise-memory-info'));
  try {
    const page = await browser.newPage({ viewport: { width: 750, height: 1334 } });
    page.on('pageerror', (error) => console.error(error.stack));
    page.on('console', (message) => {
      if (message.type() === 'error') console.error(message.text());
    });
    const [address] = server.resolvedUrls?.local ?? [];
    await page.goto(`${address}src/hosts/web/bench/index.html`);
    await page.waitForFunction('window.bench !== undefined');
    const figures = await page.evaluate(`window.bench(${JSON.stringify(await bundleFolders())})`);
    if (process.env.BENCH_PICTURE) await page.screenshot({ path: process.env.BENCH_PICTURE });
    return figures as BenchResults;
  } finally {
    await browser.close();
    await server.close();
  }
}

/** Maximum number of files that `--load` prints. */
const MAX_PRINTED_FILES = 30;

try {
  if (process.argv.includes('--load')) {
    const { milliseconds, plainMilliseconds, screen, files } = await measureFirstLoad();
    const sum = files.reduce((all, [, size]) => all + size, 0);
    const inKB = (size: number) => String(Math.round(size / 1024)).padStart(6);
    for (const [path, size] of files.slice(0, MAX_PRINTED_FILES)) console.log(`${inKB(size)} KB  ${path}`);
    console.log(
      `${inKB(sum)} KB in ${files.length} files, ${milliseconds} ms (plain page: ${plainMilliseconds} ms); a window opens in ${screen} ms`,
    );
    process.exit(0);
  }
  if (process.argv.includes('--frames')) {
    console.log(JSON.stringify({ ...(await measure()), ...(await measureEntrances()) }, null, 2));
    process.exit(0);
  }
  if (process.argv.includes('--phone')) {
    console.log(JSON.stringify(await measurePhone(), null, 2));
    process.exit(0);
  }
  if (process.argv.includes('--screens')) {
    const figures = await measureScreens(process.argv.slice(process.argv.indexOf('--screens') + 1));
    console.log(process.argv.includes('--json') ? JSON.stringify(figures) : figures);
    process.exit(0);
  }
  const rows = budgets(
    await measure(),
    await measureEntrances(),
    await measureFirstLoad(),
    await measureAllScreens(),
    await measurePhone(),
    await measurePictures(),
  );
  const limited = rows.filter(({ holds }) => holds !== undefined);
  const broken = limited.filter(({ holds }) => !holds);
  if (process.argv.includes('--json')) console.log(JSON.stringify({ ok: broken.length === 0, rows }));
  else {
    for (const { name, value, reference, limit = '', holds } of rows) {
      const sign = holds === undefined ? 'info' : holds ? 'ok  ' : 'OVER';
      const beside = reference === undefined ? '' : `reference ${reference}`;
      console.log(`${sign}  ${name.padEnd(50)} ${String(value).padStart(8)}  ${beside.padEnd(18)} ${limit}`);
    }
    console.log(`bench: ${limited.length - broken.length} of ${limited.length} limits are kept`);
  }
  // Ends the process, because sockets of the game server may still be open.
  process.exit(broken.length ? 1 : 0);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
}
