import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { ShopType } from '#data/enums/ShopType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';

const LONG = process.env.SOAK_HOURS !== undefined;
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Days of the event calendar. The first one has the cooking contest, the others have other events. */
const DAYS = LONG ? [16, 5, 11, 26, 33, 38, 46, 55] : [16];
const [ROUNDS, TAPS] = LONG ? [10, 50] : [4, 30];
/** Windows in which the test taps at random, and the data with which they open. */
const WINDOWS_WITH_PRICES = [
  ['StoreViewController', { type: ShopType.Treasure }],
  ['PlusPowerViewController'],
  ['WareHouseViewController'],
  ['ChapterMapViewController'],
] as const;
const BOARD_TAB = { x: 412, y: 64 };

test.each(DAYS)(
  'day %i: only the top view receives a touch, and every payment has a visible price',
  { timeout: 1_800_000 },
  async (day) => {
    const { random } = Math;
    // Resets the modules, because a new browser page would load them again.
    vi.resetModules();
    const [{ HeadlessGame }, { RandomTaps }, { WindowOpener }] = await Promise.all([
      import('./HeadlessGame'),
      import('./RandomTaps'),
      import('./WindowOpener'),
    ]);
    const folder = mkdtempSync(join(tmpdir(), 'stray-'));
    const played = await createPlayerSave({ level: '20', guides: 'done', diamonds: '3000', stars: '500' });
    const environment = new GameEnvironment(folder, { played, playMoney: true, start: calendarDay(day) });
    await environment.server.start();
    const game = new HeadlessGame(environment);
    Math.random = seededRandom(SEED);
    try {
      await game.open();
      const [windows, taps] = [new WindowOpener(game), new RandomTaps(game)];
      await windows.close();
      taps.checkTouchTargets('home');
      for (const [name, window] of windows.all) {
        if (!(await windows.open(name))) continue;
        // A window with a mask blocks all touches below it, so short runs skip it.
        if (LONG || !window.getView()?.viewOptions?.showMask) taps.checkTouchTargets(name);
        if (LONG) await taps.tapRandomly(name, TAPS);
        await windows.close();
      }
      for (let round = 0; round < ROUNDS; round++) {
        for (const [name, arg] of WINDOWS_WITH_PRICES) {
          await windows.open(name, arg);
          if (!round) taps.checkTouchTargets(name);
          await taps.tapRandomly(name, TAPS);
          await windows.close();
        }
        await taps.tapRandomly('home', TAPS);
        await windows.close();
      }
      for (let round = 0; round < ROUNDS * 2; round++) {
        if (!(await game.readScreen()).items.length) await game.tap(BOARD_TAB);
        await game.wait(2);
        // Without energy, taps on producers lead to an offer of energy.
        game.save.resData.setResourceByType(ResourceType.Power, 0);
        await taps.tapRandomly('the board', TAPS, 'game_board');
        await windows.close();
      }
      if (LONG) console.log(`Day ${day}: ${taps.payments} payments`);
      expect([...taps.faults]).toEqual([]);
      expect(taps.payments).toBeGreaterThan(0);
    } finally {
      Math.random = random;
      await game.close();
      await environment.server.stop();
      rmSync(folder, { recursive: true });
    }
  },
);
