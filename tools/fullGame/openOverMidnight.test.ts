import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { wishedPlayer } from '../players/playerOptions';
import { Household } from './GameEnvironment';
import { missedByWhoStays } from './saveDifferences';

const DAY = 86_400;
/** Days until the calendar comes round, and one of its beginnings. */
const [ROUND, CALENDAR] = [56, Date.UTC(2026, 0, 4, 16) / 1000];
/** Short runs look in when most begins or ends; `npm run test:soak` does so every day. */
const MORNINGS =
  process.env.SOAK_HOURS === undefined
    ? [1, 7, 8, 14, 28, 35, 42, 50, ROUND]
    : Array.from({ length: ROUND }, (_, day) => day + 1);
/** Seconds in which a page that is open hears of a new day: it talks to the server at least every ten. */
const HEARS = 18;

/** Each page loads its own modules, as a browser does. */
async function openPage(household: Household) {
  vi.resetModules();
  const [{ Session }, { offers, storeTiredProducer }] = await Promise.all([
    import('./HeadlessGame'),
    import('./availableContent'),
  ]);
  const session = new Session(household);
  await session.open();
  await session.wait(1);
  return { session, offers, storeTiredProducer };
}

test('on the mornings of the calendar a game that was left open has what a fresh start has', {
  timeout: 1_800_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'calendar-'));
  const played = await wishedPlayer({ level: '20', guides: 'done' });
  const now = Date.now() / 1000;
  const start = now + (ROUND * DAY - ((now - CALENDAR) % (ROUND * DAY)));
  const household = new Household(folder, { played, playMoney: true, start: (start + DAY / 2) * 1000 });
  const sleepUntil = (time: number) => household.clock.sleep((start + time) * 1000 - household.clock.now());
  await household.server.start();
  let page = await openPage(household);
  try {
    for (const [visit, day] of MORNINGS.entries()) {
      const { session, offers, storeTiredProducer } = page;
      storeTiredProducer();
      // One night the player sits there at midnight, the next one his phone sleeps until he wakes.
      const isAwake = visit % 2 === 1;
      if (!isAwake) session.hide();
      sleepUntil(isAwake ? day * DAY - 2 : (day + 0.3) * DAY);
      if (!isAwake) session.host.events.emit('show');
      await session.wait(HEARS);
      const left = offers();
      const parts = await session.upload();
      await session.close();
      page = await openPage(household);
      expect({ day, ...left }).toEqual({ day, ...page.offers() });
      expect({ day, missed: missedByWhoStays(parts, page.session.parts) }).toEqual({ day, missed: [] });
    }
  } finally {
    await page.session.close();
    await household.server.stop();
    rmSync(folder, { recursive: true });
  }
});
