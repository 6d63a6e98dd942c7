/*
 * Buys packs in the game on simulated mini game runtimes, and compares the code that the purchase
 * returns and the diamonds that arrive with what was expected. `open` starts a page with the
 * doubles from `miniStores`, and the `show` callback then acts out `nextOutcome` whenever a
 * payment window appears. A test therefore sets `nextOutcome` before it buys, and changes `calls`
 * before it opens the page. The tests share `page`, `nextOutcome`, `windowCount`, `owned` and
 * `leftOrders`, so they must run one after another.
 */
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { Publisher } from '#hosts/mini/douyin/Publisher';
import type { Callbacks } from '#hosts/mini/MiniGame';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PayFailCode, type PayOrderInfo } from '#platform/pay/PayOrderInfo';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnMid, EnPayPointType as Point, RewardItemSchema } from '#schema/pb';
import type { Handler } from '../../requests/Request';
import { eventually } from '../../testing/eventually';
import { answerOnce, changeHandler } from '../changeHandler';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy, orderOnly, preparePurchases } from '../preparePurchases';
import { type MiniGameName, miniGame } from './machines';
import { miniStores } from './miniStores';

const { None, Cancel, NetworkError, ConfigError, Elsewhere } = PayFailCode;
const PACK = '180018';
/**
 * Diamonds in one `PACK`. Together with an `ENERGY_PACK` that makes 2 × 80 = 160.
 */
const DIAMONDS = 80;
/** Contains as many diamonds as `PACK`, and energy. */
const ENERGY_PACK = '180012';
const SMALL_PACK = '180002';
/**
 * Differs from `DIAMONDS`, so that a sum shows which packs have arrived: 200 is two large packs
 * and a small one.
 */
const SMALL_PACK_DIAMONDS = 40;

/** Reaction of the payment service and of the runtime to a payment. */
interface PaymentOutcome {
  /** Milliseconds until the payment is complete. Missing if the player does not pay. */
  readonly paid?: number;
  /** Answer of the runtime to the game: true if the player has paid. Missing if the runtime never answers. */
  readonly said?: boolean;
}

const world = freshServer();
/**
 * Set by `open`. The payment callbacks below read it when they run, so they always act for the
 * player of the latest page.
 */
let page: GamePage;
let nextOutcome: PaymentOutcome;
/**
 * Payment windows since the last `open`.
 */
let windowCount: number;

const pay = (orderId: string) => world.server.controls.pay(page.uid, orderId);
const { calls, publisher, owned, leftOrders } = miniStores({
  payOrder: pay,
  topUp: (fen, paymentId) => world.server.controls.topUp(page.uid, fen, paymentId),
  show({ pay, answer }) {
    // Payment and answer have separate timers, so that either can come first or be missing. With
    // `paid: 0` the server knows before the answer at 5 ms; with `paid: 250` it learns about 245
    // ms after the game. The checks compare with `undefined`, because 0 and false are real
    // outcomes.
    const { paid, said } = nextOutcome;
    windowCount++;
    if (paid !== undefined) setTimeout(pay, paid);
    if (said !== undefined) setTimeout(() => answer(said), 5);
  },
});

async function open(name: MiniGameName, device = 'android', more: Publisher = {}): Promise<void> {
  // Empties the shared collections in place, because the stores from `miniStores` were made once
  // for all tests. A purchase left by an earlier test would otherwise count in this one.
  // `nextOutcome` is not reset.
  owned.length = 0;
  leftOrders.clear();
  windowCount = 0;
  const getSystemInfoSync = () => ({ windowWidth: 375, windowHeight: 667, platform: device });
  // Copies `calls` at this moment, so a function replaced there later does not reach the page.
  // Later spreads win: the device given here replaces that of `calls`, and `more` replaces
  // functions of the publisher.
  const doubles = { calls: { ...calls, getSystemInfoSync }, publisher: { ...publisher, ...more } };
  page = await world.openPage(undefined, miniGame(name, doubles));
  await preparePurchases(page);
}

/**
 * Tests compare this with the amount before the purchase, so the player's initial diamonds do not
 * matter.
 */
const diamonds = () => page.amount(ResourceType.Diamond);
const NAMES: readonly MiniGameName[] = ['wechat', 'qq', 'douyin', 'huawei', 'vivo', 'oppo'];
/**
 * Description, outcome, code returned by `buy`, and diamonds gained in the end. Code and goods are
 * independent: a payment without an answer returns `Elsewhere`, but still brings 80 diamonds if it
 * was made.
 */
const OUTCOMES: readonly [string, PaymentOutcome, PayFailCode, number][] = [
  ['is paid', { paid: 0, said: true }, None, DIAMONDS],
  ['is cancelled', { said: false }, Cancel, 0],
  ['gets no answer', {}, Elsewhere, 0],
  ['is paid without an answer to the game', { paid: 0 }, Elsewhere, DIAMONDS],
  ['the server knows seconds after the game', { paid: 250, said: true }, None, DIAMONDS],
];

// Combines 6 runtimes with 5 outcomes into 30 cases.
test.each(NAMES.flatMap((name) => OUTCOMES.map(([what, ...rest]) => [name, what, ...rest] as const)))(
  '%s: handles a payment that %s',
  async (name, _what, outcome, code, goods) => {
    nextOutcome = outcome;
    await open(name);
    const before = diamonds();
    expect(await buy(page, PACK)).toBe(code);
    if (code === Elsewhere) {
      // The game calls both functions at its start.
      await page.game.SDKManager.Pay.orders.check();
      page.game.SDKManager.Pay.warmUp();
    }
    // Retries, because the server may learn of the payment long after `buy` has returned. The
    // empty `owned` means that no purchase is left to consume.
    await eventually(() => expect([diamonds() - before, owned]).toEqual([goods, []]));
    // Looking for paid orders again must not open a second payment window.
    expect(windowCount).toBe(1);
  },
);

test.each([
  ['accepts', (handler: Handler) => handler],
  ['refuses', answerOnce],
])('delivers a purchase if the response to its receipt was lost, and the server %s it again', async (_how, change) => {
  // The first variant returns the handler unchanged, so the server handles the repeated receipt
  // like the first one.
  changeHandler(EnMid.MID_NC_HUA_WEI_IAP_VERIFY, change);
  nextOutcome = { paid: 0, said: true };
  await open('huawei');
  const before = diamonds();
  // Set right before the purchase, so that it is this purchase whose receipt gets no response.
  world.server.controls.loseNextResponse(EnMid.MID_NC_HUA_WEI_IAP_VERIFY);
  await buy(page, PACK);
  // Exactly one pack: 160 would mean that the repeated receipt was credited twice.
  await eventually(() => expect([diamonds() - before, owned]).toEqual([DIAMONDS, []]));
});

test('delivers purchases at the next start if the server has refused their receipts', async () => {
  nextOutcome = { paid: 0, said: true };
  await open('huawei');
  const before = diamonds();
  for (const pack of [PACK, ENERGY_PACK]) {
    world.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_HUA_WEI_IAP_VERIFY);
    // The runtime has confirmed the payment, so the code is `None` although the server refuses the
    // receipt. The purchase stays in `owned` until a later attempt.
    expect(await buy(page, pack)).toBe(None);
  }
  expect([diamonds() - before, owned.length]).toEqual([0, 2]);
  // Plays the next start on the same page, because `open` would empty `owned` and lose the two
  // purchases under test.
  page.game.SDKManager.Pay.warmUp();
  await eventually(() => expect(owned).toEqual([]));
  await eventually(async () => {
    // Asks again in each attempt, since the goods come through the search for paid orders and one
    // early search may find nothing.
    await page.game.SDKManager.Pay.orders.check();
    expect(diamonds() - before).toBe(2 * DIAMONDS);
  });
});

test.each([
  ['fails', ({ fail }: Callbacks<object>) => fail?.({ errMsg: 'no connection' })],
  ['gets no answer', () => {}],
])('delivers purchases of this and earlier starts even if the request to consume them %s', async (_what, consume) => {
  // Must come before `open`, which copies `calls`.
  vi.spyOn(calls, 'consumeOwnedPurchase').mockImplementation(consume);
  await open('huawei');
  const before = diamonds();
  // Waits until the total gain since the start is `count` diamonds, not the gain since the last
  // call.
  const delivers = (count: number) =>
    eventually(async () => {
      await page.game.SDKManager.Pay.orders.check();
      expect(diamonds() - before).toBe(count);
    });
  // Without an answer from the runtime, these two purchases stay behind, like those of an earlier
  // start.
  nextOutcome = { paid: 0 };
  for (const pack of [ENERGY_PACK, SMALL_PACK]) expect(await buy(page, pack)).toBe(Elsewhere);
  nextOutcome = { paid: 0, said: true };
  expect(await buy(page, PACK)).toBe(None);
  // Just the confirmed `PACK` arrives at first. The two older purchases wait for `warmUp`, which
  // brings the sum to 80 + 80 + 40 = 200.
  await delivers(DIAMONDS);
  page.game.SDKManager.Pay.warmUp();
  await delivers(2 * DIAMONDS + SMALL_PACK_DIAMONDS);
  // Nothing could be consumed, so all three purchases are still owned, yet the sum above contains
  // each of them once.
  expect(owned).toHaveLength(3);
});

test('sells a pack again after Huawei has continued the payment of an earlier order for it', async () => {
  await open('huawei');
  const before = diamonds();
  // The cancelled purchase leaves an order for the same pack, which the next payment meets.
  nextOutcome = { said: false };
  expect(await buy(page, PACK)).toBe(Cancel);
  nextOutcome = { paid: 0, said: true };
  const { buy: buyPack } = await import('#common/pay/buy');
  for (let packs = 1; packs <= 2; packs++) {
    expect(await buyPack({ point: Point.POINT_GIFT, id: PACK, price: 6, name: '' })).toBe(true);
    // Waits for 80, then for 160, before going on. Goods of the first purchase therefore cannot
    // hide that the second brought none.
    await eventually(() => expect(diamonds() - before).toBe(packs * DIAMONDS));
  }
});

test.each([
  ['three times at most', 4, NetworkError],
  ['and continues with the purchase', 1, None],
])('renews the login if the server refuses an order because of it, %s', async (_what, refusals, code) => {
  nextOutcome = { paid: 0, said: true };
  await open('qq');
  const login = vi.fn(async () => {});
  page.controllers.set('AuthorizeViewController', { login });
  // Queues one refusal per round. Four refusals must end in `NetworkError` after three logins; a
  // single one costs one login, and the purchase then succeeds.
  for (let i = 0; i < refusals; i++) {
    world.server.controls.refuseNext(EnErrorCode.CODE_INVALID_WX_SESSION_KEY, EnMid.MID_NC_IAP_BUY);
  }
  expect(await buy(page, PACK)).toBe(code);
  expect(login).toHaveBeenCalledTimes(Math.min(refusals, 3));
});

/* In mini games on iOS, the player pays outside the game. */

test("wechat on iOS: opens a chat with the order's data, and delivers the goods when the player returns", async () => {
  const openCustomerServiceConversation = vi.fn();
  const shows: ((options: object) => void)[] = [];
  // Collects the listeners, so that the test can play the player's return itself. Like other
  // changes of `calls`, this must precede `open`.
  Object.assign(calls, { openCustomerServiceConversation, onShow: (hear: () => void) => shows.push(hear) });
  await open('wechat', 'ios');
  // Agrees at once in place of the player, because there is no screen.
  page.controllers.set('PayViewController', { showViewWithCallback: async (ok: () => void) => ok() });
  const { AppRouter } = await import('#social/launch/AppRouter');
  AppRouter.warmUp();
  page.game.SDKManager.Pay.warmUp();
  const before = diamonds();
  expect(await buy(page, PACK)).toBe(Elsewhere);
  // If no chat was opened, `sessionFrom` is undefined and the next check fails with a readable
  // difference.
  const { sessionFrom } = openCustomerServiceConversation.mock.calls[0]?.[0] ?? {};
  expect(sessionFrom).toBe(
    `store-buy:{"uid":"${page.uid}","pid":"${PACK}","type":"${Point.POINT_GIFT}","attach":"{}","env":"dev"}`,
  );
  // Before a second payment, the game requests only one list, because no credit is involved.
  const { orders } = page.game.SDKManager.Pay;
  // Watches from here on, so that requests made by the purchase above are not counted. The real
  // function still runs.
  const request = vi.spyOn(orders, 'request');
  expect(await orders.findPaid(() => false)).toBe(false);
  expect(request).toHaveBeenCalledTimes(1);
  // The customer service makes the order in the chat, and the player pays there.
  pay(await orderOnly(page, PACK));
  // Tells all listeners that the game is visible again, with no launch data.
  for (const hear of shows) hear({});
  await eventually(() => expect(diamonds() - before).toBe(DIAMONDS));
});

test('describes the chosen contents of a pack for the chat', async () => {
  const { getPayAttachStr } = await import('#hosts/mini/wechat/PayMidasSDKAgent');
  const rewards = [
    make(RewardItemSchema, { type: 1, itemId: '10001', amount: 2 }),
    make(RewardItemSchema, { type: 1, itemId: '10002', amount: 3 }),
  ];
  const told = (point_type: Point) => getPayAttachStr({ point_type, rewards } as unknown as PayOrderInfo);
  // A market card packs its rewards into one entry: type, item and amount joined by `_`, and
  // rewards separated by `|`. An activity gift keeps one entry with separate fields for each
  // reward.
  expect(told(Point.MARKET_CARD)).toBe('{"rewards":[{"item_id":"1_10001_2|1_10002_3"}]}');
  expect(told(Point.ACTIVITY_GIFT)).toBe(
    '{"rewards":[{"type":1,"item_id":"10001","amount":2},{"type":1,"item_id":"10002","amount":3}]}',
  );
});

test.each([
  ['qq', PLATFORM_TYPE.QQ],
  ['douyin', PLATFORM_TYPE.BYTEDANCE],
] as const)('%s on iOS: shows a link to pay in a browser', async (name, platformType) => {
  await open(name, 'ios', {
    dynamicConfig: async () => ({ iOSPayFilter: true }),
    // Puts the order into the link, so that the test can read it back from `payUrl` and pay
    // exactly that order.
    pay: async ({ orderId }) => ({ channelType: 'wxnative', codeUrl: `play-money:${orderId}` }),
  });
  const showView = vi.fn();
  page.controllers.set('IosPurchaseViewController', { showView });
  const before = diamonds();
  expect(await buy(page, PACK)).toBe(Elsewhere);
  const link = showView.mock.calls[0]?.[0];
  expect(link).toMatchObject({ platformType, amount: 6 });
  pay(link.payUrl.replace('play-money:', ''));
  // The browser reports nothing to the game, so the game has to ask the server for paid orders.
  await page.game.SDKManager.Pay.orders.check();
  await eventually(() => expect(diamonds() - before).toBe(DIAMONDS));
});

test("douyin on iOS refuses players whose level is below the publisher's limit", async () => {
  await open('douyin', 'ios', { dynamicConfig: async () => ({ iOSPayFilter: true, iOSPayLevel: 40 }) });
  // The count of 0 shows that the purchase is refused before a payment window opens.
  expect([await buy(page, PACK), windowCount]).toEqual([ConfigError, 0]);
});
