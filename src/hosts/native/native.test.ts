/*
 * Runs the native hosts against doubles of the store apps, from login and payment to video ads,
 * real-name checks and tracking. `storeDouble` builds the app for one store, `openApp` starts the
 * game on it, and the tests then click buttons, send app events or call the platform services.
 * They compare what the app was asked with what the game's callbacks heard. Time passes only as
 * far as a test asks for it with `wait` or the clock, so the order of event, wait and assertion
 * matters.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import type { StartRefusal } from '#framework/boot/StartRefusal';
import { buildSettings } from '#platform/buildSettings';
import type { AndroidStore } from '#platform/nativeApp';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { ANDROID_STORES } from './androidStores';
import type { DnOrder } from './bridges/DnNative';
import { AppDouble } from './testing/AppDouble';
import { openApp } from './testing/openApp';
import { STORE_NAMES, type StoreBehaviour, type StoreName, storeDouble } from './testing/stores';

type Game = Awaited<ReturnType<typeof openApp>>;

/**
 * Keeps the order of `buttons`, on which the exact array comparisons in the tests rely.
 */
const shown = ({ buttons }: Game): string[] =>
  Object.entries(buttons).flatMap(([name, { node }]) => (node.active ? [name] : []));

test.each([
  ['taptap', 17, { userId: 'm1', token: 'mt', channelId: '77' }],
  ['hykb', 17, { userId: 'm1', token: 'mt', channelId: '77' }],
  ['mpg233', 9, { channelId: '12', channelUid: 'q1', token: 'qt', nickname: 'Quinn' }],
  ['none', 9, { channelId: '12', channelUid: 'q1', token: 'qt', nickname: 'Quinn' }],
  ['nb', 16, { uid: 'n1', token: 'nt' }],
  ['DN', 15, { channelUid: 'd1', loginType: '10', token: 'dt', nickName: 'Dan' }],
] as const)(
  '%s: the player can log in after a cancelled attempt and one without an answer',
  async (store, type, data) => {
    // The test keeps this object and changes it between clicks, so one running game meets three
    // different answers of the store.
    const behaviour: { login: 'in' | 'cancelled' | 'silent' } = { login: 'cancelled' };
    const game = await openApp(storeDouble(store, behaviour));
    const come = vi.fn();
    void game.offerLogin().then(come);
    await game.wait();
    expect(shown(game)).toEqual(['quick']);
    // The check at the top of each round judges the round before it. The silent attempt is still
    // open when the last click comes, so that click must be able to start a new login in its
    // place.
    for (const login of ['cancelled', 'silent', 'in'] as const) {
      expect(come).not.toHaveBeenCalled();
      behaviour.login = login;
      game.buttons.quick.onTouchEnd?.();
      await game.wait();
    }
    expect(come).toHaveBeenCalledWith({ type, data });
  },
);

const mayPlay = ['realNameCall', { realName: true, resumeGame: true }] as const;
/**
 * Differs from `mayPlay` only in `resumeGame`. `realName` is true in both, so a login that went by
 * `realName` would let this player in.
 */
const mayNotPlay = ['realNameCall', { realName: true, resumeGame: false }] as const;
const account = (userId: string) => ['loginCall', { success: true, userId, token: 't', channelCode: 12 }] as const;

// The events in `earlier` follow the first click, those in `answers` the second. The row with
// Mei's account and no permission shows why a new login must forget the old account: otherwise the
// next `mayPlay` would complete the login as Mei.
test.each([
  { when: 'an answer comes twice', earlier: [], answers: [mayPlay, mayPlay, account('Li'), mayPlay] },
  { when: 'another player may not play', earlier: [account('Mei'), mayNotPlay], answers: [mayPlay, account('Li')] },
  { when: 'another player has given up', earlier: [account('Mei')], answers: [mayPlay, account('Li')] },
  { when: 'the answers come late', earlier: [mayPlay], answers: [account('Li'), mayPlay] },
])('QuickGame: waits until the store has reported the account if $when', async ({ earlier, answers }) => {
  const { app } = storeDouble('none', { login: 'silent' });
  const game = await openApp({ app });
  const login = vi.fn();
  void game.offerLogin().then(({ data }) => login(data?.channelUid));
  // Each pass clicks the button again, and so starts a new login before its events arrive.
  for (const events of [earlier, answers]) {
    game.buttons.quick.onTouchEnd?.();
    for (const [name, data] of events) {
      expect(login).not.toHaveBeenCalledWith('');
      app.sendEvent(name, data);
      await game.wait();
    }
  }
  // Compares the whole list of calls, so a second login would fail too. In the first row the last
  // `mayPlay` comes when Li is already in, and must have no effect.
  expect(login.mock.calls).toEqual([['Li']]);
});

// The refusal brings its own text key in a `StartRefusal`. A cancelled login has no error from the
// agent, so the player sees the general request to log in.
test.each([
  ['may not play now', [account('Li'), mayNotPlay], 'UI_start_not_allowed'],
  ['has cancelled the login', [['loginCall', { success: false }]], '请登录后进入游戏'],
] as const)('QuickGame: says why the game does not start if the player %s', async (_when, answers, reason) => {
  const { app } = storeDouble('none', { login: 'silent' });
  const game = await openApp({ app });
  const { TipsManager } = await import('#framework/views/TipsManager');
  const show = vi.fn();
  // Must be in place before the login is offered, so that the spy receives each tip.
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show } as never);
  void game.offerLogin();
  game.buttons.quick.onTouchEnd?.();
  for (const [name, data] of answers) app.sendEvent(name, data);
  await game.wait();
  expect(show.mock.calls).toEqual([[reason]]);
});

// The last column is undefined where the platform shows no contact address.
test.each([
  ['taptap', 'sdk/MqawSdkUtil.exit', 'QQ号 123'],
  ['hykb', 'NativeUtils.exit', buildSettings.contactEmail],
  ['none', 'NativeUtils.exit', buildSettings.contactEmail],
  ['nb', 'nb/NBActivity.exit', buildSettings.contactEmail],
  ['DN', 'Pay.openExitGame', 'help@dn'],
  ['apple', 'NativeUtils.exit', undefined],
] as const)('%s: closes by %s, restarts, and shows the contact %s', async (store, exit, contact) => {
  const { app, dn } = storeDouble(store);
  const { platform, page } = await openApp({ app, dn });
  platform?.exitGame();
  // Reads the last call before `restartGame` runs. The list has only the name in it, so the app
  // must be closed without arguments.
  expect(app.receivedCalls.at(-1)).toEqual([exit]);
  platform?.restartGame();
  expect(page.reload).toHaveBeenCalledOnce();
  expect(platform?.showEmail() ? platform.emailAdress() : undefined).toBe(contact);
});

// The test above compares the name of the call. This one checks that the call really ends the app
// double, for each store in the list.
test.each(STORE_NAMES)('%s: the game closes the app', async (store) => {
  const onExit = vi.fn();
  const { platform } = await openApp(storeDouble(store, { onExit }));
  platform?.exitGame();
  expect(onExit).toHaveBeenCalledOnce();
});

test.each(STORE_NAMES)('%s: APPS.md describes all calls of the app', (store) => {
  // The path is relative, so the tests must run in the folder that holds the guide.
  const guide = readFileSync('APPS.md', 'utf8');
  const calls = Object.keys(storeDouble(store).app.answers);
  // A name counts only between backticks. The filter keeps the names that the guide lacks, so a
  // failure lists them.
  expect(calls.filter((name) => !guide.includes(`\`${name}\``))).toEqual([]);
});

test.each(Object.entries<AndroidStore>(ANDROID_STORES))(
  '%s: its services have the name of the store, and let the app check payments of minors if it can',
  (name, { createInfo, minors }) => {
    const { android_native_channel, paySDKParameter } = createInfo();
    expect(android_native_channel).toBe(name);
    // The app of hykb checks payments in its payment window.
    const mustCheck = minors !== 'store' && minors.checkPayment !== undefined && name !== 'hykb';
    // Checks one direction only. A store that need not check may have the flag or not.
    if (mustCheck) expect(paySDKParameter?.antiAddiction).toBe(true);
  },
);

// The two lists show which way the text took. Each row has one empty list, so a text that is
// copied both ways fails.
test.each([
  ['taptap', ['7'], []],
  ['apple', [], ['7']],
] as const)('%s: copies a text with the web view or the app', async (store, byPage, byApp) => {
  const { app, dn } = storeDouble(store);
  const { platform, page } = await openApp({ app, dn });
  const copied: string[] = [];
  page.copy = async (text: string) => void copied.push(text);
  expect(await platform?.copyToClipboard('7')).toBe(true);
  // `calls` gives one list of arguments for each call, and `flat` joins them: `[['7']]` becomes
  // `['7']`.
  expect([copied, app.calls('NativeUtils.setClipboard:').flat()]).toEqual([byPage, byApp]);
});

test('shows the legal pages of the store, or else those of the publisher', async () => {
  const read = async (store: StoreName) => {
    const { app, dn } = storeDouble(store);
    const { showLegalPage, PrivacyType, page } = await openApp({ app, dn });
    showLegalPage(PrivacyType.USER);
    showLegalPage(PrivacyType.PRIVACY);
    // Lists the pages opened by the web view first, then the calls to the app, whatever their real
    // order was. Other calls from the start of the game are left out by the `Core.` prefix.
    return [
      ...page.open.mock.calls.flat(),
      ...app.receivedCalls.map(([name]) => name).filter((name) => name.startsWith('Core.')),
    ];
  };
  expect(await read('DN')).toEqual(['Core.openUserAgreement', 'Core.openPrivacyPolicy']);
  expect(await read('nb')).toEqual(['https://nb/user', 'https://nb/privacy']);
  expect(await read('taptap')).toEqual([buildSettings.privacyPolicyUrl, 'https://app/privacy']);
});

// Without an answer of the server the game must behave as in a review, so the first two rows
// expect the same.
test.each([
  ['before the server has answered', undefined, ['guest', 'apple'], false],
  ['in review', true, ['guest', 'apple'], false],
  ['for everybody', false, ['wechat'], true],
])('Apple, %s: offers the allowed logins, and sells only outside of reviews', async (_when, review, ways, sells) => {
  const { app } = storeDouble('apple');
  const game = await openApp({ app });
  // Must come before `offerLogin`, because the buttons are compared right after it, without a
  // wait.
  if (review !== undefined) game.ServerConfigManager.configData = { enableIosReview: review } as never;
  const login = game.offerLogin();
  expect(shown(game)).toEqual(ways);
  expect(game.platform?.isPayEnabled()).toBe(sells);
  // `sells` can also choose the button, because WeChat is offered in just the row where the game
  // sells.
  const way = sells ? 'wechat' : 'apple';
  game.buttons[way].onTouchEnd?.();
  await game.wait();
  // `toEqual` treats an undefined `data` like a missing one, so the Apple login passes with
  // either.
  expect(await login).toEqual(
    sells ? { type: 5, data: { authCode: 'w1', appid: 'id' } } : { type: 2, data: undefined },
  );
});

test('offers a guest login on an iPhone without WeChat', async () => {
  // This app has no answers, so the question whether WeChat is installed does not return `true`,
  // and the WeChat button stays hidden.
  const game = await openApp({ app: new AppDouble('iOS', {}) });
  game.ServerConfigManager.configData = { enableIosReview: false } as never;
  const login = game.offerLogin();
  expect(shown(game)).toEqual(['guest']);
  game.buttons.guest.onTouchEnd?.();
  expect(await login).toEqual({ type: 2 });
});

test.each([
  ['taptap', 'sdk/MqawSdkUtil.realName', []],
  ['hykb', 'sdk/HykbHelper.setUserId', ['7']],
  ['apple', 'TapTapHelper.setUserId:', ['7']],
  ['DN', undefined, []],
] as const)('%s: lets only allowed players in, after the check by %s', async (store, question, values) => {
  const behaviour = { mayPlay: false };
  const { app, dn } = storeDouble(store, behaviour);
  const { AntiAddictionFlow } = await openApp({ app, dn });
  // Not awaited yet, because the outcome depends on the store: three of them refuse the player
  // here, while DN has no question to ask and lets the player in.
  const first = AntiAddictionFlow.start('7', false);
  if (question) {
    await expect(first).rejects.toThrow();
    expect(app.calls(question)).toEqual([values]);
  } else await first;
  // The double now allows the player. The second start must succeed in the same game, so a refusal
  // must not be remembered for good.
  behaviour.mayPlay = true;
  await AntiAddictionFlow.start('7', false);
});

test.each([
  ['taptap', 'sdk/MqawSdkUtil.realName'],
  ['hykb', 'sdk/HykbHelper.setUserId'],
  ['apple', 'TapTapHelper.setUserId:'],
] as const)(
  '%s: offers another try if the real-name check is not answered, and uses a late answer',
  async (store, question) => {
    const { app } = storeDouble(store);
    // Copies the answers of the store but takes away the one to the real-name question, so the
    // check stays open until the test sends the event itself.
    const silentApp = new AppDouble(app.os, { ...app.answers, [question]: undefined });
    const { AntiAddictionFlow, stage, wait } = await openApp({ app: silentApp });
    // Turns a refusal into a return value, and gives undefined if the player is let in. The clock
    // must move before the result is awaited, because nothing else would end an unanswered check.
    const check = async (uid: string) => {
      const result = AntiAddictionFlow.start(uid, false).catch((error: StartRefusal) => error);
      stage.host.clock.forward(30_000);
      return result;
    };
    const refusal = await check('7');
    const solved = vi.fn();
    void refusal?.solved?.then(solved);
    // Another minute without an answer must not count as solved. Only the event of the app may do
    // that.
    stage.host.clock.forward(60_000);
    await wait();
    expect(solved).not.toHaveBeenCalled();
    silentApp.sendEvent('TAP_TAP_ANTI_CHECK', 1);
    await wait();
    expect(solved).toHaveBeenCalledOnce();
    // The array is filled from left to right, so the calls are counted after the second check. The
    // count is still 1: the late answer was used, and the app was not asked again.
    expect([await check('7'), silentApp.calls(question).length]).toEqual([undefined, 1]);
    // The answer was only about this player.
    expect(await check('8')).toMatchObject({ text: 'UI_start_no_real_name' });
  },
);

test.each(STORE_NAMES)(
  '%s: only a whole video gives the reward, and a missing one does not block the game',
  async (store) => {
    const behaviour: StoreBehaviour = {};
    const game = await openApp(storeDouble(store, behaviour));
    const { Ad } = game.SDKManager;
    Ad.onLoadAd();
    await game.wait();
    // The last video is watched again, to show that the silent one before it does not block later
    // videos.
    for (const [video, watched] of [
      ['watched', true],
      ['broken off', false],
      ['silent', false],
      ['watched', true],
    ] as const) {
      behaviour.video = video;
      const told = vi.fn();
      Ad.showRewardAd(RewardAdSpot.SignIn, told);
      await game.wait();
      expect(told).toHaveBeenCalledTimes(video === 'silent' ? 0 : 1);
      // Waits long enough for the game to give up on a silent video, which then counts as not
      // watched. For the other videos, the pause shows that no second answer follows.
      await game.wait(400);
      expect(told.mock.calls.map(([answer]) => answer)).toEqual([watched]);
    }
  },
);

test('uncovers the game after three seconds if an app for many stores does not report a cancelled payment', async () => {
  const game = await openApp(storeDouble('none', { pay: 'silent' }));
  // `Object.assign` changes the pay manager itself and returns it, so the game calls the same mock
  // that the test reads.
  const { agent, onPayClose } = Object.assign(game.SDKManager.Pay, { onPayClose: vi.fn() });
  // Replaces the request to the game server with a fixed order. If there is no agent,
  // `expect.fail` stops the test here instead of letting the optional calls skip the payment.
  Object.assign(agent ?? expect.fail(), { requestOrder: async () => ({ order: { amount: 600, orderId: 'o1' } }) });
  const hear = vi.fn();
  agent?.pay({ pId: '180018', propCount: 1 } as PayOrderInfo, hear);
  // The two waits lie on both sides of the limit: after 2 seconds the game is still covered, after
  // 4 it is not.
  await game.wait(2);
  expect(onPayClose).not.toHaveBeenCalled();
  await game.wait(2);
  expect([onPayClose.mock.calls.length, hear.mock.calls]).toEqual([1, [[PayFailCode.Elsewhere]]]);
});

test.each(['none', 'mpg233'] as const)(
  '%s: login, payment and video fail at once if the app lacks their events',
  async (store) => {
    const { app } = storeDouble(store);
    const { os } = app;
    // Builds the same app without the named answers. A name that the app does not have changes
    // nothing, so one list can serve both stores.
    const without = (...events: string[]) =>
      new AppDouble(os, Object.fromEntries(Object.entries(app.answers).filter(([name]) => !events.includes(name))));
    const game = await openApp({ app: without('onLogin', 'pay', 'shwoVideoAd', 'showRewardAd', 'setParameter') });
    const { Login, Pay, Ad } = game.SDKManager;
    const hear = { login: vi.fn(), pay: vi.fn(), video: vi.fn() };
    Login.anyAgent()?.login(hear.login);
    Object.assign(Pay.agent ?? expect.fail(), {
      requestOrder: async () => ({ order: { amount: 600, orderId: 'o1' } }),
    });
    Pay.agent?.pay({ pId: '180018', propCount: 1 } as PayOrderInfo, hear.pay);
    Ad.onLoadAd();
    await game.wait();
    Ad.showRewardAd(RewardAdSpot.SignIn, hear.video);
    // Only a short wait, so an agent that fails by a time limit would not have answered yet.
    await game.wait();
    expect(hear.login).toHaveBeenCalledWith(false, expect.anything());
    // The silent payment in the test above ends with `Elsewhere`. An app that lacks the call gives
    // `Cancel` instead.
    expect(hear.pay).toHaveBeenCalledWith(PayFailCode.Cancel);
    expect(hear.video).toHaveBeenCalledWith(false, expect.anything());
  },
);

// A promise is not `true`, so WeChat counts as not installed, and the player gets the guest login.
// The log must name the call, or the cause would be hard to find.
test('reports an app that answers with a promise', async () => {
  const { app } = storeDouble('apple');
  const game = await openApp({
    app: new AppDouble('iOS', { ...app.answers, 'WXLogin.isWechatInstalled': () => Promise.resolve(true) }),
  });
  game.ServerConfigManager.configData = { enableIosReview: false } as never;
  void game.offerLogin();
  expect(shown(game)).toEqual(['guest']);
  expect(game.log.mock.calls.join()).toContain('callStatic has returned a promise for "WXLogin.isWechatInstalled"');
});

test('retries failed video loads with growing pauses', async () => {
  const { app } = storeDouble('none');
  const refusing = new AppDouble('Android', {
    ...app.answers,
    // Reports a failed load as soon as a load is asked for, so only the pauses of the game hold up
    // the next try.
    loadRewardAd: (self) => self.sendEvent('TOBID_REWARD_AD_LOAD_RESULT', 0),
  });
  const game = await openApp({ app: refusing });
  game.SDKManager.Ad.onLoadAd();
  const loads = () => refusing.calls('loadRewardAd').length;
  await game.wait();
  const pauses: number[] = [];
  // Looks once a second and notes the second in which the number of loads has grown. The first
  // load is already in `known`, so only retries are noted.
  for (let second = 1, known = loads(); second < 100; second++) {
    await game.wait(1);
    if (loads() > known) pauses.push(second);
    known = loads();
  }
  // The pauses grow in steps of 3 seconds. Rounds down, because the next load starts only with the first frame after a
  // pause.
  const grown = pauses.map((second, index) => Math.floor((second - (pauses[index - 1] ?? 0)) / 3));
  // Pauses of 3, 6, 9, 12, 15 and 18 seconds add up to 63. A seventh of 21 seconds would end at
  // about 84, still within the 99 seconds watched, so the list also shows that no further retry
  // follows.
  expect(grown).toEqual([1, 2, 3, 4, 5, 6]);
});

test('sends events to each store in its own format', async () => {
  const heard = async (store: StoreName) => {
    const { app, dn } = storeDouble(store);
    const { SDKManager, trackEvent } = await openApp({ app, dn });
    SDKManager.setUserId('7', { unionId: 'u' });
    // Cuts off the calls made by the start of the game and by `setUserId`, so only those of the
    // two events are compared.
    const before = app.receivedCalls.length;
    trackEvent('FinishLevel', { level: 12 });
    trackEvent('MoneyBuy', { price: 6, order_id: 'o1' });
    return app.receivedCalls.slice(before);
  };
  // The user id comes after the fields of the event. These are compared as text, so the order of
  // the keys matters.
  const level = JSON.stringify({ level: 12, userId: '7' });
  const payment = JSON.stringify({ price: 6, order_id: 'o1', userId: '7' });
  expect(await heard('DN')).toEqual([
    ['TA/TAAnalytics.trackEvent', 'finish_level', level],
    ['Tj.finishLevel', '12', '0'],
    ['TA/TAAnalytics.trackEvent', 'money_buy', payment],
    ['Tj.tJCustomEventHashMap', 'money_buy', payment],
  ]);
  // The price of 6 goes to the second service as the text `600`, a hundred times as much, while
  // the first one gets it unchanged.
  expect(await heard('apple')).toEqual([
    ['TAAnalytics.track:parameters:', 'finish_level', level],
    ['TAAnalytics.track:parameters:', 'money_buy', payment],
    ['GravityAnalytics.payWithPrice:unit:orderId:', '600', 'CNY', 'o1'],
  ]);
});

test('uses another code for two products if a DN player has a Huawei account', async () => {
  const { app, dn } = storeDouble('DN');
  const codes: unknown[] = [];
  const Pay = {
    orderPay6: (_flag: false, order: object, done: (status: number) => void) => {
      codes.push(Reflect.get(order, 'payCode'));
      // 1 is the status that the DN agent reads as paid. Without this answer the awaited payment
      // would not end, and the loop would stop at the first code.
      done(1);
    },
  };
  const { DnNative } = await openApp({ app, dn: { ...dn, Pay } });
  for (const code of ['170012', '170011']) {
    await DnNative.pay({ payCode: code, giftId: code } as DnOrder);
  }
  // The first code gets an `N` in front, the second stays as it is, so the change must depend on
  // the product and not only on the account.
  expect(codes).toEqual(['N170012', '170011']);
});
