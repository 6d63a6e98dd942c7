import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { GameEnvironment } from './GameEnvironment';
import { findMissedChanges } from './saveDifferences';

const DAY = 86_400;
/** Days until the calendar comes round, and one of its beginnings. */
const [CALENDAR_DAYS, CALENDAR_START] = [56, Date.UTC(2026, 0, 4, 16) / 1000];
/** Short runs look in when most begins or ends; `npm run test:soak` does so every day. */
const DAYS =
  process.env.SOAK_HOURS === undefined
    ? [1, 7, 8, 14, 28, 35, 42, 50, CALENDAR_DAYS]
    : Array.from({ length: CALENDAR_DAYS }, (_, day) => day + 1);
/** Seconds in which a page that is open hears of a new day: it talks to the server at least every ten. */
const NEW_DAY_SECONDS = 18;

/** Each page loads its own modules, as a browser does. */
async function openPage(environment: GameEnvironment) {
  vi.resetModules();
  const [{ HeadlessGame }, { readAvailableContent, storeUsedProducer }] = await Promise.all([
    import('./HeadlessGame'),
    import('./availableContent'),
  ]);
  const session = new HeadlessGame(environment);
  await session.open();
  await session.wait(1);
  return { session, readAvailableContent, storeUsedProducer };
}

test('on the mornings of the calendar a game that was left open has what a fresh start has', {
  timeout: 1_800_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'calendar-'));
  const played = await createPlayerSave({ level: '20', guides: 'done' });
  const now = Date.now() / 1000;
  const start = now + (CALENDAR_DAYS * DAY - ((now - CALENDAR_START) % (CALENDAR_DAYS * DAY)));
  const environment = new GameEnvironment(folder, { played, playMoney: true, start: (start + DAY / 2) * 1000 });
  const sleepUntil = (time: number) => environment.clock.sleep((start + time) * 1000 - environment.clock.now());
  await environment.server.start();
  let page = await openPage(environment);
  try {
    for (const [visit, day] of DAYS.entries()) {
      const { session, readAvailableContent, storeUsedProducer } = page;
      storeUsedProducer();
      // One night the player sits there at midnight, the next one his phone sleeps until he wakes.
      const isAwake = visit % 2 === 1;
      if (!isAwake) session.hide();
      sleepUntil(isAwake ? day * DAY - 2 : (day + 0.3) * DAY);
      if (!isAwake) session.host.events.emit('show');
      await session.wait(NEW_DAY_SECONDS);
      const left = readAvailableContent();
      const parts = await session.upload();
      await session.close();
      page = await openPage(environment);
      expect({ day, ...left }).toEqual({ day, ...page.readAvailableContent() });
      expect({ day, missed: findMissedChanges(parts, page.session.parts) }).toEqual({ day, missed: [] });
    }
  } finally {
    await page.session.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
