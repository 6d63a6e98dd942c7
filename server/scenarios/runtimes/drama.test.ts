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
const world = freshServer(undefined, { trustChannels: true, drama: { playId: '7', promotionId: '21', key: KEY } });

test('opens the partner app with a signed link for a player who has bought the short drama', async () => {
  const visits: Parameters<NonNullable<MiniGame['navigateToMiniProgram']>>[0][] = [];
  const calls: MiniGame & QuickGame = {
    login: yes({ code: 'a player' }),
    getSystemInfoSync: () => ({ windowWidth: 375, windowHeight: 667, platform: 'android' }),
    requestMidasPayment: ({ prepayId, buyQuantity = 0, success }) => {
      if (prepayId) world.server.controls.pay(page.uid, prepayId);
      else world.server.controls.topUp(page.uid, buyQuantity);
      setTimeout(() => success?.({}));
    },
    navigateToMiniProgram: (visit) => {
      visits.push(visit);
      visit.fail?.({ errMsg: 'The player stays.' });
    },
  };
  const page = await world.openPage(undefined, miniGame('wechat', { calls, settings: { dramaAppId: 'theatre' } }));
  await preparePurchases(page);
  const { ShortVideoViewController } = await import('#store/drama/ShortVideoViewController');
  const drama = new ShortVideoViewController();

  await drama.goToDrama();
  expect(visits).toEqual([]);
  expect(await buy(page, '180080', undefined, 12)).toBe(PayFailCode.None);
  await eventually(() => expect(drama.isBought).toBe(true));
  page.game.PlayerManager.forceSync();
  await eventually(async () => {
    await drama.goToDrama();
    expect(visits).toHaveLength(1);
  });
  const [{ appId, path, extraData } = expect.fail('Nobody went.')] = visits;
  expect([appId, extraData]).toEqual(['theatre', { uid: page.uid }]);
  const sign = md5('21', page.uid, KEY);
  expect(path).toBe(`pages/index/index?playId=7&episode=1&promotionId=21&sign=${sign}&roleId=${page.uid}`);
});
