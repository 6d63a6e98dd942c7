import type { APIResponse, Page, Route } from 'playwright';

// Measures how long the game makes the player wait when a window opens for the first time. Other programs on the
// machine, the connection and the graphics card make little difference.

/** Microseconds between two samples of the profile. */
const SAMPLING_INTERVAL = 200;
/**
 * Maximum number of microseconds that one sample counts. If there is more time between two samples, other programs were
 * running.
 */
const MAX_SAMPLE = 5000;

/**
 * Returns the milliseconds in which scripts of the page run until `open` has opened a window. Functions of the browser,
 * for example for uploading pictures, don't count.
 */
export async function measureScriptTime(page: Page, open: string): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Profiler.enable');
  await devtools.send('Profiler.setSamplingInterval', { interval: SAMPLING_INTERVAL });
  await devtools.send('Profiler.start');
  await page.evaluate(open);
  const { profile } = await devtools.send('Profiler.stop');
  await devtools.detach();
  const scripts = new Set(profile.nodes.filter(({ callFrame }) => callFrame.url).map(({ id }) => id));
  const { samples = [], timeDeltas = [] } = profile;
  // Each element of `timeDeltas` is the time before the sample, so the time of a sample is the next element.
  const times = samples.map((id, i) => (scripts.has(id) ? Math.min(timeDeltas[i + 1] ?? 0, MAX_SAMPLE) : 0));
  return times.reduce((sum, time) => sum + time, 0) / 1000;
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
  // Playwright switches the browser's cache off while it intercepts requests. Without it, each script would count
  // several times: `importFetched` fetches it, and then the browser imports it.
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
