/*
 * Starts the game for each mini game platform on a screen of 375 by 667 and lets a search open
 * windows and close them again. On platforms with a menu button of their own, the screen keeps its
 * area free, and the button is added once the game is open. The search gathers the faults, and the
 * test expects none.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import { Phone } from './Phone';
import { MINI_GAMES } from './runtimes';

const WITH_MENU_BUTTON: readonly string[] = ['wechat', 'qq', 'douyin'];

test.each(MINI_GAMES)(
  '%s: each window shows its texts and closes with its close button on a low phone',
  async (runtime) => {
    const { random } = Math;
    const folder = mkdtempSync(join(tmpdir(), 'windows-'));
    const played = await createPlayerSave({ level: '20', guides: 'done' });
    const environment = new GameEnvironment(folder, { played, start: calendarDay(26) });
    await environment.server.start();
    const game = await new Phone(runtime, environment).createGame();
    const { addMenuButton, CoveredWindowSearch, MENU_BUTTON } = await import('./CoveredWindowSearch');
    const hasMenuButton = WITH_MENU_BUTTON.includes(runtime);
    // The inset reaches down to the lower edge of the menu button, so a top of 10 and a height of
    // 30 would give 40.
    const top = hasMenuButton ? MENU_BUTTON.top + MENU_BUTTON.height : 0;
    const insets = { top, right: 0, bottom: 0, left: 0 };
    game.host.screen = { window: { width: 375, height: 667 }, pixelRatio: 2, insets };
    Math.random = seededRandom(1);
    try {
      await game.open();
      if (hasMenuButton) addMenuButton();
      const search = new CoveredWindowSearch(game);
      await search.closeAll();
      expect(search.faults).toEqual([]);
      // A search that opened hardly any windows would also find no faults, so a minimum is
      // required.
      expect(search.openedWindows).toBeGreaterThan(60);
    } finally {
      Math.random = random;
      await game.close();
      await environment.server.stop();
      rmSync(folder, { recursive: true });
    }
  },
);
