import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { wishedPlayer } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { Household } from './GameEnvironment';

const SEED = Number(process.env.SOAK_SEED ?? 1);
const LONG = process.env.SOAK_HOURS !== undefined;
/** Days of the calendar: there is a kitchen on the first; the others have other events around a cup. */
const DAYS = LONG ? [16, 5, 11, 26, 33, 38, 46, 55] : [16];
const PLACES = ['home', 'the board', "the cup's room", "the cup's board"];

test.each(DAYS)(
  'on day %i the buttons of every place lead somewhere, and from everywhere home',
  { timeout: 600_000 },
  async (day) => {
    const { random } = Math;
    // Each page loads its own modules, as a browser does.
    vi.resetModules();
    const [{ Session }, { Tour }, { Evening }, { openButtons }] = await Promise.all([
      import('./HeadlessGame'),
      import('./ButtonTour'),
      import('./PlayingBot'),
      import('./readScreen'),
    ]);
    const folder = mkdtempSync(join(tmpdir(), 'tour-'));
    const played = await wishedPlayer({ level: '20', guides: 'done', diamonds: '600', energy: '300' });
    const household = new Household(folder, { played, playMoney: true, start: calendarDay(day) });
    await household.server.start();
    const session = new Session(household);
    Math.random = seededRandom(SEED);
    try {
      await session.open();
      const tour = new Tour(session, openButtons, new Evening(session));
      const places = day === 16 ? [...PLACES, 'the kitchen'] : PLACES;
      // A short tour ends when he has been everywhere.
      while ((LONG || !places.every((place) => tour.ways.has(place))) && (await tour.go()));
      await tour.comeHome();
      expect([...tour.faults, ...(session.logged.error ?? [])]).toEqual([]);
      expect([...tour.ways.keys()]).toEqual(expect.arrayContaining(places));
    } finally {
      Math.random = random;
      await session.close();
      await household.server.stop();
      rmSync(folder, { recursive: true });
    }
  },
);
