import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { ShopType } from '#data/ShopType';
import { ResourceType } from '#framework/ResourceDefine';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';

const LONG = process.env.SOAK_HOURS !== undefined;
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** Days of the calendar: there is a kitchen on the first; the others have other events around a cup. */
const DAYS = LONG ? [16, 5, 11, 26, 33, 38, 46, 55] : [16];
const [ROUNDS, TAPS] = LONG ? [10, 50] : [4, 30];
/** Where much is for sale, or lies beneath. */
const WINDOWS_WITH_PRICES = [
  ['StoreViewController', { type: ShopType.Treasure }],
  ['PlusPowerViewController'],
  ['WareHouseViewController'],
  ['ChapterMapViewController'],
] as const;
const BOARD_TAB = { x: 412, y: 64 };

test.each(DAYS)(
  'on day %i a finger that lands anywhere meets only what lies on top, and nothing is paid unseen',
  { timeout: 1_800_000 },
  async (day) => {
    const { random } = Math;
    // Each page loads its own modules, as a browser does.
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
    const session = new HeadlessGame(environment);
    Math.random = seededRandom(SEED);
    try {
      await session.open();
      const [windows, taps] = [new WindowOpener(session), new RandomTaps(session)];
      await windows.close();
      taps.checkTouchTargets('home');
      for (const [name, window] of windows.all) {
        if (!(await windows.open(name))) continue;
        // A mask keeps what lies beneath from hearing anything.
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
        if (!(await session.readScreen()).items.length) await session.tap(BOARD_TAB);
        await session.wait(2);
        // Who has no energy is offered some, in the middle of his taps.
        session.save.resData.setResourceByType(ResourceType.Power, 0);
        await taps.tapRandomly('the board', TAPS, 'game_board');
        await windows.close();
      }
      if (LONG) console.log(`Day ${day}: ${taps.payments} payments`);
      expect([...taps.faults]).toEqual([]);
      expect(taps.payments).toBeGreaterThan(0);
    } finally {
      Math.random = random;
      await session.close();
      await environment.server.stop();
      rmSync(folder, { recursive: true });
    }
  },
);
