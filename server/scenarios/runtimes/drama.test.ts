/*
 * Checks the short drama from purchase to partner app, and the settings that it needs. The first
 * test buys the pack with a doubled WeChat payment, waits until the game knows of the purchase,
 * and compares the link with one signed here. The second empties one setting at a time.
 */
import { expect, test } from 'vitest';
import type { MiniGame } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { eventually } from '#server/testing/eventually';
import { md5 } from '../../sign';
import { freshServer } from '../freshServer';
import { buy, preparePurchases } from '../preparePurchases';
import { yes } from './answers';
import { miniGame } from './machines';

const KEY = '0123456789abcdef0123456789abcdef';
const settings = { dramaAppId: 'theatre', dramaPlayId: '7', dramaPromotionId: '21', dramaKey: KEY };
const world = freshServer(undefined, { trustChannels: true });

test('opens the partner app with a signed link for a player who has bought the short drama', async () => {
  const visits: Parameters<NonNullable<MiniGame['navigateToMiniProgram']>>[0][] = [];
  const calls: MiniGame & QuickGame = {
    login: yes({ code: 'a player' }),
    getSystemInfoSync: () => ({ windowWidth: 375, windowHeight: 667, platform: 'android' }),
    requestMidasPayment: ({ buyQuantity = 0, success }) => {
      // The server gets the money before the game hears of success. `page` is assigned further
      // down, which works because this function runs only during a purchase.
      world.server.controls.topUp(page.uid, buyQuantity);
      setTimeout(() => success?.({}));
    },
    navigateToMiniProgram: (visit) => {
      visits.push(visit);
      // Fails after the visit is recorded, so the test can check the link although no other app
      // opens.
      visit.fail?.({ errMsg: 'The player stays.' });
    },
  };
  const page = await world.openPage(undefined, miniGame('wechat', { calls, settings }));
  await preparePurchases(page);
  const { ShortVideoViewController } = await import('#store/drama/ShortVideoViewController');
  const drama = new ShortVideoViewController();

  expect(await buy(page, '180080', undefined, 12)).toBe(PayFailCode.None);
  await eventually(() => expect(drama.isBought).toBe(true));
  await drama.goToDrama();
  // The default value is evaluated only if there was no visit, and then fails the test with a
  // clear message.
  const [{ appId, path, extraData } = expect.fail('The partner app was not opened.')] = visits;
  expect([appId, extraData]).toEqual(['theatre', { uid: page.uid }]);
  // The order of the three values matters for the hash. The key goes into the signature but must
  // not appear in the path.
  const sign = md5('21', page.uid, KEY);
  expect(path).toBe(`pages/index/index?playId=7&episode=1&promotionId=21&sign=${sign}&roleId=${page.uid}`);
});

test.each(Object.keys(settings))('turns the short drama off in a build without the setting %s', async (name) => {
  const page = await world.openPage(undefined, miniGame('wechat', { settings: { ...settings, [name]: '' } }));
  const { feature } = await import('#store/drama/feature');
  const { channelSettings } = await import('#platform/channelSettings');
  expect(feature.concerns(page.save.userData)).toBe(false);
  // Restores the setting in the same running game. That the feature then turns on proves that only
  // the empty setting had turned it off.
  Object.assign(channelSettings, settings);
  expect(feature.concerns(page.save.userData)).toBe(true);
});
