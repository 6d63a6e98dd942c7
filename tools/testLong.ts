import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { type CDPSession, chromium } from 'playwright';
import { launchOptions } from './chromium.mjs';
import { startGame } from './dev';
import { BrowserControls } from './fullGame/BrowserControls';
import { PlayingBot } from './fullGame/PlayingBot';
import { findGrowth, listIncreases, RepeatedLines, type Sample } from './soak/growthChecks';

/**
 * `npm run test:long -- --minutes 10`: a bot plays in a real browser, by touches. Every 20 seconds the test measures
 * the page. It fails if something grows steadily, if an error is logged, if a warning occurs more than three times, or
 * if the screen does not show what the save contains.
 * The game runs four times as fast as usual. `--shots FOLDER` also saves screenshots.
 */
const { values } = parseArgs({
  options: {
    minutes: { type: 'string', default: '10' },
    speed: { type: 'string', default: '4' },
    shots: { type: 'string' },
  },
});

const SAMPLE_SECONDS = 20;
/**
 * Factors by which these values may grow. Some of them grow even without a fault, for example because closed windows
 * may stay in memory.
 */
const ALLOWED_GROWTH: Sample = {
  save: 1.25,
  nodes: 1.1,
  listeners: 1.1,
  heapKB: 1.1,
  frameMs: 1.5,
  slowMs: 3,
  textureMB: 1.1,
  domListeners: 1.1,
  detachedNodes: 1.6,
};
const MAX_REPEATED_WARNINGS = 3;

async function takeSample(controls: BrowserControls, devtools: CDPSession): Promise<Sample> {
  await devtools.send('HeapProfiler.collectGarbage');
  const { metrics } = await devtools.send('Performance.getMetrics');
  const metric = (name: string) => metrics.find((each) => each.name === name)?.value ?? 0;
  return {
    heapKB: Math.round(metric('JSHeapUsedSize') / 1024),
    domNodes: metric('Nodes'),
    domListeners: metric('JSEventListeners'),
    ...(await controls.callInPage<Sample>('measure')),
  };
}

async function run(): Promise<boolean> {
  const data = mkdtempSync(join(tmpdir(), 'kiosk-long-'));
  const game = await startGame({ port: 0, data, quiet: true });
  const browser = await chromium.launch(launchOptions());
  const samples: Sample[] = [];
  const repeatedLines = new RepeatedLines();
  const errors: string[] = [];
  let newNodes: string[] = [];
  let detachedNodes: Sample = {};
  try {
    const page = await browser.newPage({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });
    page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(message.text());
      if (message.type() === 'warning') repeatedLines.add(message.text());
    });
    await page.goto(game.address);
    await page.waitForFunction('window.game?.find?.("main_view")?.some(({ visible }) => visible)');
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Performance.enable');
    const controls = new BrowserControls(page, devtools, Number(values.speed));
    await controls.callInPage('startMeasuring', values.speed);
    const bot = new PlayingBot(controls);
    const start = Date.now();
    const end = start + Number(values.minutes) * 60_000;
    let middle: Sample | undefined;
    while (Date.now() < end) {
      if (Date.now() >= start + samples.length * SAMPLE_SECONDS * 1000) {
        samples.push(await takeSample(controls, devtools));
        console.log(JSON.stringify({ ...samples.at(-1), ...bot.done }));
        if (values.shots) await page.screenshot({ path: join(values.shots, `${samples.length}.png`) });
      }
      if (Date.now() > (start + end) / 2) middle ??= await controls.callInPage<Sample>('countNodesByPath');
      await bot.act();
    }
    samples.push(await takeSample(controls, devtools));
    newNodes = listIncreases(middle ?? {}, await controls.callInPage<Sample>('countNodesByPath'));
    detachedNodes = await controls.callInPage<Sample>('countDetachedNodes');
    errors.push(...(await controls.callInPage<string[]>('findDisplayFaults')));
    console.log(bot.done);
  } finally {
    await browser.close();
    rmSync(data, { recursive: true, force: true });
  }
  console.table(samples);
  const repeated = repeatedLines.listMoreThan(MAX_REPEATED_WARNINGS);
  const growth = findGrowth(samples, ALLOWED_GROWTH);
  for (const error of errors) console.log(`Error: ${error}`);
  for (const line of repeated) console.log(`Repeated warning: ${line}`);
  for (const name of growth) console.log(`Grows steadily: ${name}`);
  if (growth.includes('nodes'))
    console.log(`New nodes in the second half of the test:\n${newNodes.slice(0, 30).join('\n')}`);
  if (growth.includes('detachedNodes')) console.log('Nodes outside of the scene:', detachedNodes);
  const isStable = errors.length + repeated.length + growth.length === 0;
  console.log(isStable ? 'test:long: passed' : 'test:long: FAILED');
  return isStable;
}

// Ending the process also stops the servers.
run().then(
  (isStable) => process.exit(isStable ? 0 : 1),
  (error: unknown) => {
    console.error(error);
    process.exit(1);
  },
);
