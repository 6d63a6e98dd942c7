import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium, type Request } from 'playwright';
import { launchOptions } from '../chromium.mjs';
import { startGame } from '../dev';
import { logProgress } from './logProgress';
import { buildPlainPage, IS_PLAIN_PAGE_VISIBLE, LOADED_PICTURES, plainPageAddress } from './plainPage';

/** Duration of a new player's first start, and the files that it downloads. */
export interface FirstLoad {
  readonly milliseconds: number;
  /** Milliseconds until a plain PixiJS page shows the same pictures. */
  readonly plainMilliseconds: number;
  /** Path and download size of each file, the largest first. */
  readonly files: readonly (readonly [path: string, bytes: number])[];
  /** Milliseconds to open a window for the first time. */
  readonly screen: number;
}

const WINDOW = 'SettingViewController';

const TEXT_FILES = /\.(js|json|html|txt|bin|css)$/;

/** Returns the download size of a file in bytes. Files that match `TEXT_FILES` count with their size after gzip. */
function wireSize(file: string): number {
  const content = readFileSync(file);
  return TEXT_FILES.test(file) ? gzipSync(content).length : content.length;
}

const TUTORIAL_SHOWN = 'The guide speaks: ';
/** Logs the time at which the tutorial starts. Runs in the page and checks every 10 ms. */
const LOG_TUTORIAL_START = `const look = setInterval(() => {
  if (document.getElementById('start') || window.game?.state?.().guide === undefined) return;
  clearInterval(look);
  console.log('${TUTORIAL_SHOWN}' + Date.now());
}, 10);`;

const ROUNDS = 3;

/** Measures the first start of the built game several times, each time in a new browser. Returns the shortest times. */
export async function measureFirstLoad(): Promise<FirstLoad> {
  logProgress('the first start');
  const data = mkdtempSync(join(tmpdir(), 'kiosk-load-'));
  const game = await startGame({ port: 0, data, quiet: true, page: 'built' });
  try {
    await buildPlainPage(join(data, 'page'));
    const loads: FirstLoad[] = [];
    // Several rounds, because the first one can be slower.
    for (let round = 0; round < ROUNDS; round++) loads.push(await loadOnce(game.address, join(data, 'page')));
    return {
      files: loads[0]?.files ?? [],
      milliseconds: Math.min(...loads.map(({ milliseconds }) => milliseconds)),
      plainMilliseconds: Math.min(...loads.map(({ plainMilliseconds }) => plainMilliseconds)),
      screen: Math.min(...loads.map(({ screen }) => screen)),
    };
  } finally {
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}

const VIEWPORT = { width: 375, height: 667 };

// As on phones, there is no sound before the first touch.
const launchBrowser = () => chromium.launch(launchOptions('--autoplay-policy=document-user-activation-required'));

async function loadOnce(address: string, built: string): Promise<FirstLoad> {
  const browser = await launchBrowser();
  try {
    const tab = await browser.newPage({ viewport: VIEWPORT });
    const requests: Request[] = [];
    tab.on('request', (request) => requests.push(request));
    await tab.addInitScript(LOG_TUTORIAL_START);
    const tutorialShown = tab.waitForEvent('console', {
      predicate: (line) => line.text().startsWith(TUTORIAL_SHOWN),
      timeout: 30_000,
    });
    const start = Date.now();
    await tab.goto(address);
    const end = Number((await tutorialShown).text().slice(TUTORIAL_SHOWN.length));
    // Only files that were requested before the tutorial started count. The start time of a request is known only after
    // its response, so this waits until all requests have ended.
    await tab.waitForLoadState('networkidle');
    const requested = new Set(
      requests.filter((each) => each.timing().startTime <= end).map((each) => new URL(each.url()).pathname),
    );
    const files = [...requested]
      .map((path) => [path, join(built, path === '/' ? 'index.html' : path)] as const)
      .filter(([, file]) => existsSync(file))
      .map(([path, file]) => [path, wireSize(file)] as const)
      .toSorted(([, one], [, other]) => other - one);
    const screen = await tab.evaluate<number>(`game.open('${WINDOW}')`);
    const pictures = await tab.evaluate<readonly string[]>(LOADED_PICTURES);
    const plainMilliseconds = await loadPlainPage(plainPageAddress(address, pictures));
    return { milliseconds: end - start, plainMilliseconds, files, screen };
  } finally {
    await browser.close();
  }
}

async function loadPlainPage(address: string): Promise<number> {
  const browser = await launchBrowser();
  try {
    const tab = await browser.newPage({ viewport: VIEWPORT });
    const start = Date.now();
    await tab.goto(address);
    await tab.waitForFunction(IS_PLAIN_PAGE_VISIBLE);
    return Date.now() - start;
  } finally {
    await browser.close();
  }
}
