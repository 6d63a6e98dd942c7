import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { GameEnvironment } from './GameEnvironment';
import { findMissedChanges } from './saveDifferences';

const DAY = 86_400;
/** Length of the event calendar in days, and the Unix time in seconds of one of its starts. */
const [CALENDAR_DAYS, CALENDAR_START] = [56, Date.UTC(2026, 0, 4, 16) / 1000];
/** Days of the event calendar that start while the game is open. Short runs test only some of them. */
const DAYS =
  process.env.SOAK_HOURS === undefined
    ? [1, 7, 8, 14, 28, 35, 42, 50, CALENDAR_DAYS]
    : Array.from({ length: CALENDAR_DAYS }, (_, day) => day + 1);
/** Seconds to wait for the changes of a new day. */
const NEW_DAY_SECONDS = 18;

/** Starts the game with newly loaded modules, as on a new browser page. */
async function openPage(environment: GameEnvironment) {
  vi.resetModules();
  const [{ HeadlessGame }, { readAvailableContent, storeUsedProducer }] = await Promise.all([
    import('./HeadlessGame'),
    import('./availableContent'),
  ]);
  const game = new HeadlessGame(environment);
  await game.open();
  await game.wait(1);
  return { game, readAvailableContent, storeUsedProducer };
}

test('has the same events and orders after midnight as a new page', {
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
      const { game, readAvailableContent, storeUsedProducer } = page;
      storeUsedProducer();
      // At every second midnight the player is in the game. In the other nights, the phone sleeps until the morning.
      const isAwake = visit % 2 === 1;
      if (!isAwake) game.hide();
      sleepUntil(isAwake ? day * DAY - 2 : (day + 0.3) * DAY);
      if (!isAwake) game.host.events.emit('show');
      await game.wait(NEW_DAY_SECONDS);
      const left = readAvailableContent();
      const parts = await game.upload();
      await game.close();
      page = await openPage(environment);
      expect({ day, ...left }).toEqual({ day, ...page.readAvailableContent() });
      expect({ day, missed: findMissedChanges(parts, page.game.parts) }).toEqual({ day, missed: [] });
    }
  } finally {
    await page.game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
