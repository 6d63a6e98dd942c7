import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { wishedPlayer } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { Household } from './GameEnvironment';

const LONG = process.env.SOAK_HOURS !== undefined;
/** Days of the calendar: on the first ones the fortunate cat comes; the others have other events around a cup. */
const DAYS = LONG ? [26, 5, 47, 8, 11, 16, 33, 38, 55] : [26];
/** The ways from home to the places with doors. */
const EVERYBODY = [[], ['item_board']];
const CUP = ['item_cup', 'initiate_btn|begin_btn'];
const WAYS = LONG ? [...EVERYBODY, ['item_rank'], ['item_card'], CUP, [...CUP, 'item_board']] : EVERYBODY;

test.each(DAYS)(
  'on day %i, whatever is going on, a finger on the middle of a button means that button',
  { timeout: 1_800_000 },
  async (day) => {
    const { random } = Math;
    // Each page loads its own modules, as a browser does.
    vi.resetModules();
    const [{ Session }, { Doors }] = await Promise.all([import('./HeadlessGame'), import('./CoveredButtonSearch')]);
    const folder = mkdtempSync(join(tmpdir(), 'doors-'));
    const played = await wishedPlayer({ level: '20', guides: 'done', diamonds: '600', stars: '500', energy: '300' });
    const household = new Household(folder, { played, playMoney: true, start: calendarDay(day) });
    await household.server.start();
    const session = new Session(household);
    Math.random = seededRandom(1);
    try {
      await session.open();
      const doors = new Doors(session);
      await doors.begin();
      for (const way of WAYS) expect(await doors.open(way), `doors after ${way}`).toBeGreaterThan(5);
      expect(doors.faults).toEqual([]);
    } finally {
      Math.random = random;
      await session.close();
      await household.server.stop();
      rmSync(folder, { recursive: true });
    }
  },
);
