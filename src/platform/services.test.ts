/*
 * Checks vibration, analytics, link sharing and payment with fake ports, pages and server
 * responses. The managers for analytics and payment are created anew in each test, while the
 * ports, the preference cache, the page and the platform are shared and reset before each one. The
 * tests that search for orders replace `SaveUserDataRequestQueue.appendRequest`, which lets them
 * choose each response and count the requests.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { ShareType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { GameUtils } from '#framework/utils/GameUtils';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { NetworkManager } from '#net/NetworkManager';
import { NetworkResponse } from '#net/NetworkResponse';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { encode, make } from '#schema/codec';
import * as pb from '#schema/pb';
import { AnalyticsChannel, AnalyticsSDKInfo } from './analytics/AnalyticsSDKInfo';
import { AnalyticsSDKManager } from './analytics/AnalyticsSDKManager';
import { AnalyticsSpot } from './analytics/AnalyticsSpot';
import { mainAnalytics } from './analytics/mainAnalytics';
import { PlatformManager } from './PlatformManager';
import { device } from './page';
import { PayFailCode, type PayOrderInfo } from './pay/PayOrderInfo';
import { PaySDKInfo } from './pay/PaySDKInfo';
import { PaySDKManager } from './pay/PaySDKManager';
import './WorkManager';
import { shareLink, sharerQuery } from './shareLink';

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
  PrefUtils.prefCache.clear();
  device.page = undefined;
  // Comes last, so that the platform is set up with the new ports, an empty preference cache and
  // no page.
  PlatformManager.instance.setup();
});

test("vibration is off by default on a web page, and follows the player's setting", () => {
  // The spy sits on `onVibrate`, because `vibrate` is the method that checks the setting before it
  // calls it.
  const vibrate = vi.spyOn(PlatformManager.instance.platform ?? expect.fail(), 'onVibrate');
  PlatformManager.instance.platform?.vibrate(0);
  expect(vibrate).not.toHaveBeenCalled();
  PlatformManager.vibrateIsEnabled = true;
  PlatformManager.instance.platform?.vibrate(0);
  expect(vibrate).toHaveBeenCalledTimes(1);
  expect(PrefUtils.getString('vibrate_is_enabled')).toBe('1');
});

test("logs an event with the player's id, the common parameters and its own parameters", () => {
  const lines: unknown[][] = [];
  connectPorts({ log: (_level, ...words) => void lines.push(words) });
  const analytics = new AnalyticsSDKManager();
  analytics.setup([AnalyticsSDKInfo.createTAInfo({})]);
  analytics.setUserId('7');
  analytics.setCommonParameterGetter('level', () => 3);
  analytics.setCommonParameterGetter('card', () => undefined);
  // A checker that returns false keeps the event from being sent. Here it blocks only `ad_start`.
  analytics.needTrackCheckers.push((name) => name !== 'ad_start');
  // `splice(0)` empties `lines`, so each call returns only the events logged since the call
  // before.
  const sent = (): unknown[] => lines.splice(0).filter(([line]) => String(line).includes('TA track event: '));

  analytics.trackEvent(AnalyticsSpot.FinshDailyTask).parameter('id', 5).flush();
  expect(sent()).toEqual([[expect.stringMatching(/ finsh_daily_task$/), { id: 5, userId: '7', level: 3 }]]);
  trackEvent('UseGem', { gem_amount: 2 });
  expect(sent()).toEqual([[expect.stringMatching(/ use_gem$/), { gem_amount: 2, userId: '7', level: 3 }]]);
  // None of these three may appear in the TA log: the checker rejects the first, `None` is not
  // logged, and the last is flushed for another channel.
  analytics.trackEvent(AnalyticsSpot.AdStart).flush();
  analytics.trackEvent(AnalyticsSpot.None).flush();
  analytics.trackEvent('clear_cache').flush(AnalyticsChannel.DN);
  expect(sent()).toEqual([]);
});

test.each(['start', 'login', 'track'] as const)('goes on if an analytics service fails in "%s"', (method) => {
  const service = { start: vi.fn(), login: vi.fn(), track: vi.fn(), setSuperProperty: vi.fn() };
  // Only the method under test throws. The other mocks do nothing, so a failure can be traced to
  // that one method.
  service[method].mockImplementation(() => {
    throw new Error('The library is broken.');
  });
  mainAnalytics.service = service;
  // The service is shared module state. Removing it here works even if an expectation fails, so
  // later tests do not get the broken service.
  onTestFinished(() => {
    delete mainAnalytics.service;
  });
  const analytics = new AnalyticsSDKManager();
  analytics.setup([AnalyticsSDKInfo.createTAInfo({})]);
  analytics.setUserId('7');
  analytics.trackEvent('clear_cache').flush();
  // Proves that the broken method was really reached. That its error was caught shows in the fact
  // that the calls above did not throw.
  expect(service[method]).toHaveBeenCalled();
});

// Each row has a description, the result of the dialog, the expected return value and the expected
// number of copies. A copied link counts as shared, so only a closed dialog gives false.
test.each([
  ['if a page has no dialog', undefined, true, 1],
  ['if the dialog does not open', 'failed', true, 1],
  ['if the player shares it in the dialog', 'shared', true, 0],
  ['if the player closes the dialog', 'cancelled', false, 0],
] as const)('reports if a link was shared or copied, %s', async (_when, result, isShared, copies) => {
  sharerQuery.attach('test', () => 'inviteUid=7');
  const copy = vi.fn(async () => {});
  const page = { os: 'iOS', address: 'http://game/', query: {}, copy, open: () => {}, reload: () => {} };
  // Without a result the page gets no `share` method at all, which leads `shareLink` straight to
  // copying.
  device.page = result ? { ...page, share: async () => result } : page;
  expect(await shareLink({ title: '', imageUrl: '', query: 'act=1' }, ShareType.NONE)).toBe(isShared);
  // The message's own query comes before the sharer's. With 0 copies the expected array is empty,
  // so the same line also proves that nothing was copied.
  expect(copy.mock.calls).toEqual(Array(copies).fill(['http://game/?act=1&inviteUid=7']));
});

/**
 * An empty order is enough, because both payments made with it are expected to end with
 * `ConfigError`.
 */
const order = {} as PayOrderInfo;
const pay = (manager: PaySDKManager): Promise<PayFailCode> => new Promise((resolve) => manager.pay(order, resolve));

test('sells for play money only in test builds', async () => {
  const manager = new PaySDKManager();
  manager.setup(PaySDKInfo.createWebPayInfo({}));
  manager.serverPayFlag = true;
  expect(manager.hasPay).toBe(true);
  // The manager is not set up again, so this also shows that `hasPay` looks at the kind of build
  // each time it is read.
  vi.spyOn(GameUtils, 'isTest').mockReturnValue(false);
  expect([manager.hasPay, await pay(manager)]).toEqual([false, PayFailCode.ConfigError]);
});

test('sells only if the server allows it, and nothing without an agent', async () => {
  const manager = new PaySDKManager();
  expect([manager.hasPay, await pay(manager)]).toEqual([false, PayFailCode.ConfigError]);
  manager.serverPayFlag = true;
  expect(manager.hasPay).toBe(true);
});

const listOf = (...orderIds: string[]) =>
  make(pb.NsIapSearchBillOrderSchema, { orders: orderIds.map((orderId) => ({ orderId })) });

// Each row has the responses, the seconds at which requests are expected, and the sizes of the
// lists reported. In the first row "o2" is not the awaited order, so the search goes on until "o1"
// arrives at 3 s, and the fourth response stays unused. In the second row the response without a
// list is not reported, so three requests give only two sizes.
test.each([
  ['until the order is listed', [listOf(), listOf('o2'), listOf('o1'), listOf()], [0, 1, 3], [0, 1, 1]],
  ['at once after a response without a list', [undefined, listOf(), listOf('o1')], [0, 0, 11], [0, 1]],
])('requests paid orders %s', async (_when, answers, times, sizes) => {
  const host = new HeadlessHost();
  engine.boot(host);
  new Entry().addManager(PlayerManager);
  const manager = new PaySDKManager();
  manager.serverPayFlag = true;
  const asked: number[] = [];
  vi.spyOn(SaveUserDataRequestQueue, 'appendRequest').mockImplementation(async (request) => {
    // The number of requests so far is the index of the next response, so this must be read before
    // the push below.
    const message = answers[asked.length];
    // Rounded, because the time is a sum of steps of 0.1 and need not be a whole number.
    asked.push(Math.round(engine.time));
    const body = message && encode(pb.NsIapSearchBillOrderSchema, message);
    const bodies = body ? [{ mid: pb.EnMid.MID_NS_IAP_SEARCH_BILL_ORDER, body }] : [];
    request.response = NetworkResponse.from(make(pb.NsMessageSchema, { bodies }));
    return request;
  });
  NetworkManager.setupDefaultBaseURL('http://game');
  const lists: number[] = [];
  manager.queryOrderCall = (orders) => void lists.push(orders.length);
  const search = manager.orders.awaitOrder('o1');
  // 120 steps of 0.1 s make 12 s, just beyond the latest expected request at 11 s.
  for (let frame = 0; frame < 12 * 10; frame++) {
    // Lets pending promise callbacks run before the clock moves on. Otherwise a request could be
    // recorded at a later time than the one at which it was due.
    for (let turn = 0; turn < 10; turn++) await Promise.resolve();
    engine.step(0.1);
  }
  await search;
  expect([asked, lists]).toEqual([times, sizes]);
});

test('requests paid orders until a list arrives, also after a response without one', async () => {
  vi.useFakeTimers();
  const manager = new PaySDKManager();
  manager.serverPayFlag = true;
  const list = encode(
    pb.NsIapSearchBillOrderSchema,
    make(pb.NsIapSearchBillOrderSchema, { orders: [{ orderId: 'o1' }] }),
  );
  // The first request fails, the second gets a response without a list, and the third gets the
  // list. A further request would fail again, because the array is then empty.
  const answers = [undefined, [], [{ mid: pb.EnMid.MID_NS_IAP_SEARCH_BILL_ORDER, body: list }]];
  vi.spyOn(SaveUserDataRequestQueue, 'appendRequest').mockImplementation(async (request) => {
    const bodies = answers.shift();
    if (!bodies) throw new Error('no line');
    request.response = NetworkResponse.from(make(pb.NsMessageSchema, { bodies }));
    return request;
  });
  NetworkManager.setupDefaultBaseURL('http://game');
  const told = vi.fn();
  manager.queryOrderCall = told;
  // The caller learns of the failed request, but the search for the order must go on in the
  // background.
  await expect(manager.finshBuy(pb.EnPayPointType.POINT_GIFT, '1', 'o1')).rejects.toThrow('no line');
  // The asynchronous variant also runs promise callbacks between the timers, which the repeated
  // requests depend on.
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  expect(told).toHaveBeenCalledExactlyOnceWith([expect.objectContaining({ orderId: 'o1' })]);
  expect(manager.orders.isRefreshing).toBe(false);
});
