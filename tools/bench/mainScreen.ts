import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type CDPSession, chromium, type Page } from 'playwright';
import { launchOptions } from '../chromium.mjs';
import { startGame } from '../dev';
import { createPlayerSave } from '../players/playerOptions';
import { logProgress } from './logProgress';

/**
 * Draw calls and frame times of the main screen. The times are CPU time in milliseconds, which depends less on other
 * programs than real time.
 */
export interface MainScreenFigures {
  readonly draws: number;
  readonly engine: number;
  readonly bare: number;
}

export interface MainScreen {
  readonly none: MainScreenFigures;
  readonly ten: MainScreenFigures;
}

const FRAMES = 600;
const ROUNDS = 9;
const IS_IN_ROOM = `window.game?.find?.('drawer_btn').some(({ visible }) => visible)`;

/** Measures the frame time of the main screen without entrances beside the room, and with ten. */
export async function measureEntrances(): Promise<MainScreen> {
  logProgress('the main screen and its entrances');
  const data = mkdtempSync(join(tmpdir(), 'kiosk-room-'));
  const played = await createPlayerSave({ level: '12', guides: 'done' });
  // Only the page with source files can import the code of the benchmark.
  const game = await startGame({ port: 0, data, quiet: true, page: 'source', ...(played && { played }) });
  const browser = await chromium.launch(launchOptions());
  try {
    const page = await browser.newPage({ viewport: { width: 750, height: 1334 } });
    await page.goto(game.address);
    await page.waitForFunction(IS_IN_ROOM, undefined, { timeout: 60_000 });
    await page.evaluate('game.idle()');
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    return { none: await measure(page, devtools, false), ten: await measure(page, devtools, true) };
  } finally {
    await browser.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}

async function measure(page: Page, devtools: CDPSession, withEntrances: boolean): Promise<MainScreenFigures> {
  await page.evaluate(
    `import('/src/hosts/web/bench/mainScreen.ts')
      .then(({ MainScreenBench }) => MainScreenBench.open(${withEntrances}))
      .then((bench) => { window.bench = bench; })`,
  );
  const draws = await page.evaluate<number>('bench.countDraws()');
  await page.evaluate('bench.stopPainting()');
  const busy = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000;
  };
  const times = { runGame: [] as number[], runBare: [] as number[] };
  for (let round = 0; round <= ROUNDS; round++) {
    for (const way of ['runGame', 'runBare'] as const) {
      const before = await busy();
      await page.evaluate(`bench.${way}(${FRAMES})`);
      // The first round only warms up.
      if (round) times[way].push(((await busy()) - before) / FRAMES);
    }
  }
  return { draws, engine: median(times.runGame), bare: median(times.runBare) };
}

const median = (values: readonly number[]): number => values.toSorted((a, b) => a - b)[values.length >> 1] ?? 0;
