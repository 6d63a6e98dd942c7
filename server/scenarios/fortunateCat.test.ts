/*
 * Buys the same item twice while the server runs no events, and checks that the time with the cat
 * grows from 30 to 60 minutes. The controller is added by hand and started before the first
 * purchase, so that it is there when an order is delivered.
 */
import { expect, test } from 'vitest';
import { EnPayPointType } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { freshServer } from './freshServer';
import { buy, preparePurchases } from './preparePurchases';

/* Time with the lucky cat can be bought and delivered even if its event is not running. */

const game = freshServer((server) => server.controls.setEvents([]));

test('adds half an hour for each purchase, even after the event', async () => {
  const page = await game.openPage();
  await preparePurchases(page);
  const { FortunateCatController } = await import('#events/fortunatecat/FortunateCatController');
  const { TickManager } = await import('#framework/time/TickManager');
  const cat = page.game.Entry.instance?.addController(FortunateCatController) ?? expect.fail('no game');
  page.controllers.set('FortunateCatController', cat);
  cat.gameStart();
  // Rounding hides the seconds that pass during the test: 1,780 seconds left are 29.67 minutes and
  // count as 30.
  const minutes = () => Math.round(((cat.activityData?.end ?? 0) - TickManager.timestamp) / 60);
  for (const expected of [30, 60]) {
    await buy(page, '170049', EnPayPointType.POINT_HOT_SELL);
    // Checks the orders right away, so the delivery does not depend on when the game would next do
    // this.
    await page.game.SDKManager.Pay.orders.check();
    await eventually(() => expect(minutes()).toBe(expected));
  }
  expect(cat.hasOpenFreeRight).toBe(false);
});
