import assert from 'node:assert/strict';
import { setTimeout as pause } from 'node:timers/promises';
import type { Browser } from 'playwright';
import { type Line, Tunnel } from './ConnectionProxy';
import { Traveller } from './DisconnectedNewcomer';
import { explain } from './failWithPicture';
import { pickKept } from './Newcomer';
import { StubbornPlayer } from './RetryingPlayer';

interface Passage {
  readonly line: Line;
  /** For which the line is so. */
  readonly seconds: number;
  /** Seconds after the start of the page. */
  readonly moment: number;
}

/** Seconds on a machine that does nothing else. */
const EVENING = 90;
const START = 6;
/** So many play at once. */
const TRAVELLERS = 3;
export const PHONE = { viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true };
const TROUBLES = [3, 8, 25].flatMap((seconds) => (['cut', 'hanging'] as const).map((line) => ({ line, seconds })));

/** So many newcomers go through a tunnel each, at moments that lie evenly over the first evening. */
export async function travel(browser: Browser, address: string, count: number): Promise<void> {
  const passages = Array.from({ length: count }, (_, i) => ({
    ...(TROUBLES[i % TROUBLES.length] ?? assert.fail()),
    moment: ((i + 0.5) * EVENING) / count,
  }));
  await sideBySide(passages, (passage) => pass(browser, address, passage));
}

/** Each gets through, or all are told of at the end. */
export async function sideBySide<T>(passages: readonly T[], pass: (passage: T) => Promise<void>): Promise<void> {
  const failures: unknown[] = [];
  const waiting = passages.values();
  const goOn = async () => {
    for (const next of waiting) await pass(next).catch((error: unknown) => failures.push(error));
  };
  await Promise.all(Array.from({ length: TRAVELLERS }, goOn));
  if (failures.length) throw new AggregateError(failures, `${failures.length} of ${passages.length} got stuck.`);
}

/** He is led through his first evening all the same, and finds what he has left when his next start has a tunnel, too. */
async function pass(browser: Browser, address: string, { line, seconds, moment }: Passage): Promise<void> {
  const when = `the line is ${line} for ${seconds} s, ${moment.toFixed(1)} s after the start`;
  const tunnel = await Tunnel.to(address);
  const goThrough = async (start: number) => {
    await pause(start * 1000);
    tunnel.set(line);
    await pause(seconds * 1000);
    tunnel.set('open');
  };
  const phone = await browser.newContext(PHONE);
  const page = await phone.newPage();
  const player = new StubbornPlayer(page);
  try {
    // Before the page has begun to come there is no game that could do anything.
    await page.goto(tunnel.address, { waitUntil: 'commit' });
    const passage = goThrough(moment);
    await new Traveller(player, async () => {}).firstEvening(() => page.reload());
    await passage;
    const left = await player.state();
    await page.reload({ waitUntil: 'commit' });
    await Promise.all([goThrough(moment % START), player.find('main_view')]);
    assert.deepEqual(pickKept(await player.state()), pickKept(left));
  } catch (error) {
    await explain(page, when, error);
  } finally {
    tunnel.close();
    await phone.close();
  }
  console.log(`Missed nothing when ${when}.`);
}
