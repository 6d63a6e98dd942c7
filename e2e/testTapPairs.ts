/*
 * Opens a new page for each pair of buttons, holds the page still while both are touched, and lets
 * it run again. The view of the second button must then open, and the map must not be visible.
 * Each pair gets its own page, so nothing left over from one pair can affect the next.
 */
import assert from 'node:assert/strict';
import { Player } from './Player';
import { playScript } from './playScript';
import { ReturningPlayer } from './ReturningPlayer';
import { slowDown } from './slowPhone';

/*
 * On a slow phone, the player taps two buttons between two frames. Only the second button may open its window or page.
 */

const MAP = 'chapter_map_view';
/**
 * Each entry holds the button touched first, the one touched second, and the view that must win.
 * The first is tour_btn in each entry, so one check against MAP fits them all.
 */
const PAIRS = [
  ['tour_btn', 'store', 'store_view'],
  ['tour_btn', 'diamond_layer', 'store_view'],
  ['tour_btn', 'item_board', 'game_board'],
] as const;

playScript(
  async (browser, game) => {
    for (const [first, next, wanted] of PAIRS) {
      const page = await browser.newPage({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });
      // An init script runs only in documents loaded after it was added, so this must come before
      // goto.
      await page.addInitScript(slowDown);
      await page.goto(game.address);
      const player = new Player(page);
      const visitor = new ReturningPlayer(
        player,
        async () => {},
        () => false,
      );
      await player.waitFor('main_view');
      await visitor.closeAll();
      // Both buttons are located before the freeze, so no search comes between the two touches.
      const buttons = [await player.waitFor(first), await player.waitFor(next)];
      await page.evaluate(() => Reflect.set(window, 'isFrozen', true));
      for (const button of buttons) await player.touch(button);
      await page.evaluate(() => Reflect.set(window, 'isFrozen', false));
      await player.waitFor(wanted);
      await player.settle();
      assert.deepEqual(await player.findVisible(MAP), [], `${first}, then ${next}: both windows are open.`);
      await visitor.closeAll();
      console.log(`Passed: ${first}, then ${next}`);
      await page.close();
    }
  },
  { player: { level: '20', guides: 'done' } },
);
