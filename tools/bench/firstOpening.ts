import type { APIResponse, Page, Route } from 'playwright';

// Measures how long the game makes the player wait when a window opens for the first time. Other programs on the
// machine, the connection and the graphics card make little difference.

/** Script time of a first opening, and of the reference program on the same page. In milliseconds of CPU time. */
export interface ScriptTimes {
  readonly scriptMs: number;
  readonly referenceMs: number;
}

/** Measures how long scripts run until `open` has opened a window. */
export async function measureScriptTimes(page: Page, open: string): Promise<ScriptTimes> {
  const before = await measureScriptTime(page, createReferenceProgram(1));
  const scriptMs = await measureScriptTime(page, open);
  const after = await measureScriptTime(page, createReferenceProgram(2));
  return { scriptMs, referenceMs: (before + after) / 2 };
}

/** Microseconds between two samples of the profile. */
const SAMPLING_INTERVAL = 200;
const REFERENCE_FUNCTIONS = 2600;

/**
 * Returns a program that always does the same work: it calls many functions for the first time, as an opening window
 * does. A new `seed` prevents the browser from using what it has compiled before.
 */
function createReferenceProgram(seed: number): string {
  const functions = Array.from(
    { length: REFERENCE_FUNCTIONS },
    (_, i) => `(sum) => {
      const node = { name${i % 97}: sum, size: [sum, ${i + seed}] };
      for (let k = 0; k < 60; k++) node['child' + (k & 7)] = sum += node.size[k & 1] + k * ${i};
      return sum & 15;
    }`,
  );
  // Only scripts with a URL count as scripts of the page.
  return `[${functions}].reduce((sum, run) => run(sum), 0)
    //# sourceURL=reference.js`;
}

/**
 * Returns the CPU time in milliseconds in which scripts of the page run until `action` has ended. Functions of the
 * browser, for example for uploading pictures, don't count.
 */
async function measureScriptTime(page: Page, action: string): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  // Unlike the times in the profile, CPU time does not grow while other programs are running.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const readBusySeconds = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0;
  };
  await devtools.send('Profiler.enable');
  await devtools.send('Profiler.setSamplingInterval', { interval: SAMPLING_INTERVAL });
  await devtools.send('Profiler.start');
  const start = await readBusySeconds();
  await page.evaluate(action);
  const seconds = (await readBusySeconds()) - start;
  const { profile } = await devtools.send('Profiler.stop');
  await devtools.detach();
  const idsOf = (isCounted: (node: (typeof profile.nodes)[number]) => boolean) =>
    new Set(profile.nodes.filter(isCounted).map(({ id }) => id));
  const scripts = idsOf(({ callFrame }) => callFrame.url !== '');
  const idle = idsOf(({ callFrame }) => callFrame.functionName === '(idle)');
  const { samples = [] } = profile;
  const busySamples = samples.filter((id) => !idle.has(id));
  const scriptSamples = samples.filter((id) => scripts.has(id));
  return (seconds * 1000 * scriptSamples.length) / Math.max(1, busySamples.length);
}

/** Number of frames without a new request, after which the game has requested everything that it can request. */
const CALM_FRAMES = 20;
const WAIT_CALM_FRAMES = `new Promise((done) => {
  let frames = ${CALM_FRAMES};
  const count = () => (frames-- ? requestAnimationFrame(count) : done());
  count();
})`;

/**
 * Returns how often the game waits for files until `open` has opened a window. Files that are requested together count
 * once.
 *
 * To find out which files are requested together, it holds back all responses until the game requests nothing more.
 * Then it delivers them.
 */
export async function countFileWaits(page: Page, open: string): Promise<number> {
  let isOpen = false;
  let held: Promise<() => Promise<void>>[] = [];
  // Replaces the browser's cache, which Playwright switches off while it intercepts requests. Without a cache, a script
  // would count twice: when `importFetched` fetches it, and when the browser imports it.
  const cache = new Map<string, APIResponse>();
  const hold = async (route: Route) => {
    const url = route.request().url();
    const cached = cache.get(url);
    if (cached) await route.fulfill({ response: cached });
    else if (isOpen) await route.continue();
    else
      held.push(
        route.fetch().then((response) => () => {
          if (response.headers()['cache-control']?.includes('immutable')) cache.set(url, response);
          return route.fulfill({ response });
        }),
      );
  };
  await page.route('**', hold);
  const opened = page.evaluate(open).finally(() => {
    isOpen = true;
  });
  let waits = 0;
  while (!isOpen) {
    const count = held.length;
    await page.evaluate(WAIT_CALM_FRAMES);
    if (!held.length || held.length > count) continue;
    const responses = await Promise.all(held);
    if (held.length > count) continue;
    held = [];
    if (!isOpen) waits++;
    await Promise.all(responses.map((deliver) => deliver()));
  }
  await opened;
  for (const deliver of await Promise.all(held)) await deliver();
  await page.unroute('**', hold);
  return waits;
}
