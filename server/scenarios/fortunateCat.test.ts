import { expect, test } from 'vitest';
import { EnPayPointType } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { freshServer } from './freshServer';
import { buy, openTill } from './openTill';

/* Time with the lucky cat is bought and delivered, whatever event runs. */

const game = freshServer((server) => server.controls.setEvents([]));

test('half an hour is paid once and counts in full, though the event has gone', async () => {
  const page = await game.openPage();
  await openTill(page);
  const { FortunateCatController } = await import('#events/fortunatecat/FortunateCatController');
  const { TickManager } = await import('#framework/TickManager');
  const cat = page.game.Entry.instance?.addController(FortunateCatController) ?? expect.fail('no game');
  page.controllers.set('FortunateCatController', cat);
  cat.gameStart();
  const minutes = () => Math.round(((cat.activityData?.end ?? 0) - TickManager.timestamp) / 60);
  for (const expected of [30, 60]) {
    await buy(page, '170049', EnPayPointType.POINT_HOT_SELL);
    await page.game.SDKManager.Pay.queryOrder();
    await eventually(() => expect(minutes()).toBe(expected));
  }
  expect(cat.hasOpenFreeRight).toBe(false);
});
