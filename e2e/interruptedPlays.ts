import assert from 'node:assert/strict';
import { setTimeout as pause } from 'node:timers/promises';
import type { Browser } from 'playwright';
import { ConnectionProxy, type ConnectionState } from './ConnectionProxy';
import { DisconnectedNewcomer } from './DisconnectedNewcomer';
import { failWithPicture } from './failWithPicture';
import { pickProgress } from './Newcomer';
import { RetryingPlayer } from './RetryingPlayer';

interface Interruption {
  readonly line: ConnectionState;
  /** Seconds until the connection works again. */
  readonly seconds: number;
  /** Seconds from the start of the page to the failure. */
  readonly moment: number;
}

/** Duration of the opening story and the tutorial, on a machine without other work. */
const PLAY_SECONDS = 90;
const START_SECONDS = 6;
const MAX_PARALLEL = 3;
export const PHONE = { viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true };
const FAILURES = [3, 8, 25].flatMap((seconds) => (['cut', 'hanging'] as const).map((line) => ({ line, seconds })));

/** Lets `count` new players play the tutorial. Each loses the connection at another time. */
export async function testInterruptedPlays(browser: Browser, address: string, count: number): Promise<void> {
  const items = Array.from({ length: count }, (_, i) => ({
    ...(FAILURES[i % FAILURES.length] ?? assert.fail()),
    moment: ((i + 0.5) * PLAY_SECONDS) / count,
  }));
  await runInParallel(items, (item) => run(browser, address, item));
}

/**
 * Calls `run` for all items, up to three at the same time. If some of them fail, throws one error with all failures at
 * the end.
 */
export async function runInParallel<T>(items: readonly T[], run: (item: T) => Promise<void>): Promise<void> {
  const failures: unknown[] = [];
  const remaining = items.values();
  const runNext = async () => {
    for (const next of remaining) await run(next).catch((error: unknown) => failures.push(error));
  };
  await Promise.all(Array.from({ length: MAX_PARALLEL }, runNext));
  if (failures.length) throw new AggregateError(failures, `${failures.length} of ${items.length} tests failed.`);
}

/**
 * Plays the tutorial, then reloads the page. The connection fails once before and once after this reload. The progress
 * must be kept.
 */
async function run(browser: Browser, address: string, { line, seconds, moment }: Interruption): Promise<void> {
  const when = `the connection is ${line} for ${seconds} s, ${moment.toFixed(1)} s after the start`;
  const proxy = await ConnectionProxy.to(address);
  const interrupt = async (start: number) => {
    await pause(start * 1000);
    proxy.setState(line);
    await pause(seconds * 1000);
    proxy.setState('open');
  };
  const phone = await browser.newContext(PHONE);
  const page = await phone.newPage();
  const player = new RetryingPlayer(page);
  try {
    // Waits until the page starts to load. Before that, there is no code that could handle the failure.
    await page.goto(proxy.address, { waitUntil: 'commit' });
    const item = interrupt(moment);
    await new DisconnectedNewcomer(player, async () => {}).playTutorial(() => page.reload());
    await item;
    const before = await player.state();
    await page.reload({ waitUntil: 'commit' });
    await Promise.all([interrupt(moment % START_SECONDS), player.waitFor('main_view')]);
    assert.deepEqual(pickProgress(await player.state()), pickProgress(before));
  } catch (error) {
    await failWithPicture(page, when, error);
  } finally {
    proxy.close();
    await phone.close();
  }
  console.log(`Passed: ${when}.`);
}
