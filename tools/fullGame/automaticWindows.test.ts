/*
 * Records windows that open without a tap on a button, on a day chosen for its many events. A hook
 * in the `ViewManager` collects them in `opened`, and `listOpenedWindows` empties that list about
 * once per second, hiding each window it finds. The test does this first in the room and then on
 * the board.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewAction, ViewManager } from '#framework/views/ViewManager';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import { HeadlessGame } from './HeadlessGame';
import { openButtons } from './readScreen';

const DAY_WITH_MANY_EVENTS = 28;
/** A point without buttons. */
const EMPTY_POINT = { x: 4, y: 667 };

test('opens the window of only one event at the start, and none during the first minute on the board', {
  timeout: 120_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'calm-'));
  const played = await createPlayerSave({ level: '14', guides: 'done' });
  const environment = new GameEnvironment(folder, {
    played,
    playMoney: true,
    start: calendarDay(DAY_WITH_MANY_EVENTS),
  });
  await environment.server.start();
  const game = new HeadlessGame(environment);
  const opened: BaseViewController[] = [];
  /** Closes the windows that open in the next `seconds`, and returns their names. */
  const listOpenedWindows = async (seconds: number): Promise<readonly string[]> => {
    const names: string[] = [];
    for (let second = 0; second < seconds; second++) {
      // Hints open when the player does nothing, and most automatic windows can't open during a hint. These taps
      // prevent hints.
      await game.tap(EMPTY_POINT);
      await game.wait(0.8);
      // `splice(0)` takes the windows out of the shared list, so none is counted twice. A window
      // that opens between two calls, such as during the tap on `item_board`, appears in the
      // result of the second call.
      for (const window of opened.splice(0)) {
        names.push(window.viewName);
        window.hideView();
      }
    }
    return names;
  };
  try {
    await game.open();
    const views = Entry.getManager(ViewManager) ?? expect.fail();
    // Added after `game.open()`, so windows shown during loading are not recorded. Views that
    // appear while no mask is showing are ignored too, and so is the tutorial.
    views.interpolate({
      canDealWithViewController: ({ viewName }) => views.showingMaskCount > 0 && viewName !== 'TutorialView',
      executeWithViewAction: (window, action) => {
        if (action === ViewAction.Show) opened.push(window);
      },
    });
    Entry.getController('ReturningViewController')?.hideView();
    // The comparison includes the order: the sign-in window must come first, followed by the
    // window of one event.
    expect(await listOpenedWindows(15)).toEqual(['SignInView', 'YuanXiaoOpenView']);
    await game.tap(openButtons().find(({ name }) => name === 'item_board') ?? expect.fail());
    expect(await listOpenedWindows(60)).toEqual([]);
  } finally {
    await game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
