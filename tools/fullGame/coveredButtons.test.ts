import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';

const LONG = process.env.SOAK_HOURS !== undefined;
/** Days of the event calendar. The first three have the fortunate cat. */
const DAYS = LONG ? [26, 5, 47, 8, 11, 16, 33, 38, 55] : [26];
/** Buttons that lead from the room to a page. The empty list stands for the room itself. */
const MAIN_PATHS = [[], ['item_board']];
const CUP_PATH = ['item_cup', 'initiate_btn|begin_btn'];
const PATHS = LONG ? [...MAIN_PATHS, ['item_rank'], ['item_card'], CUP_PATH, [...CUP_PATH, 'item_board']] : MAIN_PATHS;

test.each(DAYS)('day %i: no button is covered while many features are active', { timeout: 1_800_000 }, async (day) => {
  const { random } = Math;
  // Resets the modules, because a new browser page would load them again.
  vi.resetModules();
  const [{ HeadlessGame }, { CoveredButtonSearch }] = await Promise.all([
    import('./HeadlessGame'),
    import('./CoveredButtonSearch'),
  ]);
  const folder = mkdtempSync(join(tmpdir(), 'doors-'));
  const played = await createPlayerSave({
    level: '20',
    guides: 'done',
    diamonds: '600',
    stars: '500',
    energy: '300',
  });
  const environment = new GameEnvironment(folder, { played, playMoney: true, start: calendarDay(day) });
  await environment.server.start();
  const game = new HeadlessGame(environment);
  Math.random = seededRandom(1);
  try {
    await game.open();
    const search = new CoveredButtonSearch(game);
    await search.activateFeatures();
    for (const path of PATHS)
      expect(await search.openAllButtons(path), `number of buttons after ${path}`).toBeGreaterThan(5);
    expect(search.faults).toEqual([]);
  } finally {
    Math.random = random;
    await game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
