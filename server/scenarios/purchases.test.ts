/*
 * Takes purchases from the order to the finished delivery and checks that goods arrive exactly
 * once. A test buys through the game's payment window with `buy`, or pays on the server with
 * `buyOutsideGame`, so that the page learns of the order only from the next list of paid orders.
 * It then disturbs the delivery with lost, held or delayed responses, crashes and ended events.
 * The results are read in three places: the order states on the server, the amounts in the save,
 * and the reward windows of the page opened last.
 */
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { make } from '#schema/codec';
import {
  BankSchema,
  EnMid,
  EnRewardType as Kind,
  NcIapBuySchema,
  NsIapBuySchema,
  NsIapSearchBillOrderSchema,
  PayOrderSchema,
  EnPayPointType as Point,
} from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { changeHandler } from './changeHandler';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { buy, orderOnly, preparePurchases } from './preparePurchases';

const { Coin, Diamond, Pickaxe, Power } = ResourceType;
/**
 * Results of `buy`: 0 after a payment, 1 if the player cancels it.
 */
const NONE = 0;
const CANCEL = 1;

const game = freshServer();
/** Amounts of the rewards in each reward window that was shown. */
let rewardWindows: readonly number[][];

/**
 * Lets a test reach the doubles of a page after `open`, for instance to make the player refuse a
 * payment.
 */
const purchaseDoubles = new WeakMap<GamePage, Awaited<ReturnType<typeof preparePurchases>>>();

/** Opens the game in the player's browser. All pages of a test share its storage. */
async function open(): Promise<GamePage> {
  const page = await game.openPage();
  const doubles = await preparePurchases(page, game.server.world.versionConfig.enableIap);
  purchaseDoubles.set(page, doubles);
  // Points to the list of the newest page. After a reload, the checks no longer see the windows of
  // the page before.
  rewardWindows = doubles.rewardWindows;
  return page;
}

/**
 * Pairs of goods and state in the server's order, or undefined if the server has no account for
 * the page.
 */
const orders = (page: GamePage) => game.server.accounts.find(page.uid)?.orders.map(({ pid, state }) => [pid, state]);
const checkOrders = (page: GamePage) => page.game.SDKManager.Pay.orders.check();

test('takes the payment, delivers and shows the goods, and finishes the order, once', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  expect(await buy(page, '180018')).toBe(NONE);
  // `buy` can resolve before the delivery is over, so the final state has to be awaited.
  await eventually(() => expect(orders(page)).toEqual([['180018', 'finished']]));
  expect([page.amount(Diamond) - before, rewardWindows]).toEqual([80, [[80]]]);
  expect(page.save.userData.playerData.userRechargeAmount).toBe(6);
  // The server counts in hundredths of a yuan: 6 yuan become 600.
  expect(game.server.accounts.find(page.uid)?.payTag).toEqual({ tag: 1290006, rechargeAmount: 600 });
  // The game requests a new list of paid orders by itself. It does not contain the finished order, so the game deletes
  // the id that it has stored.
  await eventually(() => expect(page.save.userResData.getOrderIdsByType(0)).toEqual([]));
  expect(rewardWindows).toHaveLength(1);
});

test('delivers nothing if the player cancels the payment', async () => {
  const page = await open();
  // The payment double reads `agreesToPay` when it is asked, so a change after the preparation
  // still takes effect.
  Object.assign(purchaseDoubles.get(page) ?? {}, { agreesToPay: false });
  const before = page.amount(Diamond);
  expect(await buy(page, '180018')).toBe(CANCEL);
  await checkOrders(page);
  // The order stays on the server as open. Only a payment would put it up for delivery.
  expect([orders(page), page.amount(Diamond), rewardWindows]).toEqual([[['180018', 'open']], before, []]);
});

test('sells for play money even if the first list after the payment is empty', async () => {
  const page = await open();
  let listCount = 0;
  changeHandler(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, (handler) => (request) => {
    listCount++;
    // The first list is empty, as if the payment were not known yet. From the second request on,
    // the real handler answers, so the game must ask again by itself.
    return listCount > 1 ? handler(request) : { parts: [make(NsIapSearchBillOrderSchema)] };
  });
  expect(await buy(page, '180018')).toBe(NONE);
  await eventually(() => expect(orders(page)).toEqual([['180018', 'finished']]));
});

test('delivers a pack if the list of paid orders was lost twice', async () => {
  const page = await open();
  await buyOutsideGame(page, '180018');
  // Two checks lose their response, and the third one gets through. The goods must still appear in
  // a single window.
  for (let time = 0; time < 2; time++) {
    game.server.controls.loseNextResponse(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
    await checkOrders(page);
  }
  await checkOrders(page);
  await eventually(() => expect([orders(page), rewardWindows]).toEqual([[['180018', 'finished']], [[80]]]));
});

/** Buys goods on the server, without the game's payment window. */
async function buyOutsideGame(page: GamePage, pid: string, pointType = Point.POINT_GIFT): Promise<void> {
  // The page is not told of the payment. It has to find the order with a later check.
  game.server.controls.pay(page.uid, await orderOnly(page, pid, pointType));
}

test.each([
  ['a check for orders', false],
  ['a check after another payment', true],
])('delivers an order that is paid while %s is running', async (_what, isAfterPayment) => {
  const page = await open();
  const { Pay } = page.game.SDKManager;
  await buyOutsideGame(page, '180010');
  const id = await orderOnly(page, '180018');
  // Responses take 200 ms and the second order is paid after 100 ms, while the older check is
  // still waiting. Its list may lack that order, so the second call must not settle for it.
  game.server.controls.delayResponses(200);
  const older = isAfterPayment ? Pay.orders.awaitOrder() : Pay.orders.check();
  await new Promise((resolve) => setTimeout(resolve, 100));
  game.server.controls.pay(page.uid, id);
  await Pay.orders.awaitOrder(id);
  await older;
  await eventually(() => expect(orders(page)?.map(([, state]) => state)).toEqual(['finished', 'finished']));
  expect(rewardWindows).toHaveLength(2);
});

test('delivers goods that were paid during a long upload, and shows a spinner for another check', async () => {
  const page = await open();
  const { PlayerManager, SaveUserDataRequestQueue, SDKManager } = page.game;
  await buyOutsideGame(page, '180018');
  // Marks a request as running until `letGo` is called. The first wait for the order falls into
  // this time.
  const letGo = PlayerManager.requests.begin();
  await SDKManager.Pay.orders.awaitOrder();
  letGo();
  game.server.controls.holdResponses();
  await eventually(() => expect(SaveUserDataRequestQueue.isProcessing).toBe(true));
  const { LoadingManager } = await import('#framework/views/LoadingManager');
  // 7 stands for the spinner's handle. The game must pass the same value back to hide it.
  const [showLoading, hideLoading] = [vi.fn(() => 7), vi.fn()];
  vi.spyOn(LoadingManager, 'instance', 'get').mockReturnValue({ showLoading, hideLoading } as never);
  // Not awaited: the spinner has to be visible while the response is held back, and it must appear
  // within this call.
  const looked = SDKManager.Pay.orders.awaitOrder();
  expect(showLoading).toHaveBeenCalledTimes(1);
  game.server.controls.releaseResponses();
  await looked;
  expect(hideLoading).toHaveBeenCalledExactlyOnceWith(7);
  await eventually(() => expect([orders(page), rewardWindows]).toEqual([[['180018', 'finished']], [[80]]]));
});

test('hides the spinner when the paid goods arrive, even if another payment may have been cancelled', async () => {
  const page = await open();
  const { orders } = page.game.SDKManager.Pay;
  void orders.awaitLateOrder();
  await buyOutsideGame(page, '180018');
  // Set up after `awaitLateOrder` has started, so it counts only later requests. One list with the
  // goods must be enough to end the waiting.
  const request = vi.spyOn(orders, 'request');
  await orders.awaitOrder();
  expect(request).toHaveBeenCalledTimes(1);
});

test('does not check for orders again at once if the server refuses to finish one', async () => {
  const { Pay } = (await open()).game.SDKManager;
  // The server knows no order with this id, so finishing it fails.
  await expect(Pay.finshBuy(Point.POINT_GIFT, '180018', 'unknown')).rejects.toThrow();
  expect(Pay.orders.isRefreshing).toBe(false);
});

test('delivers all paid orders after one check, although the server adds only one to the save with each list', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  for (const pack of ['180018', '180010', '180018']) await buyOutsideGame(page, pack);
  await checkOrders(page);
  await eventually(() => expect(orders(page)?.map(([, state]) => state)).toEqual(Array(3).fill('finished')));
  // One window for each order, and 80 + 140 + 80 = 300 diamonds, although '180018' occurs twice.
  expect([rewardWindows.length, page.amount(Diamond) - before]).toEqual([3, 80 + 140 + 80]);
});

test.each([
  ['a pack', '180018', Point.POINT_GIFT],
  ['a fund', '170012', Point.POINT_HOT_SELL],
  ['a track of a pass', '170007', Point.POINT_HOT_SELL],
])('finishes the order of %s after a reload without a second delivery', async (_what, pid, point) => {
  const takePassCard = vi.fn();
  const passes = { canTake: () => true, takePassCard };
  const before = await open();
  before.controllers.set('PassCardController', passes);
  await buyOutsideGame(before, pid, point);
  // The goods reach the save, but the order stays "paid" on the server. The next page therefore
  // finds it in the list again.
  const finish = vi.spyOn(before.game.SDKManager.Pay, 'finshBuy').mockRejectedValue(new Error('not finished'));
  await checkOrders(before);
  await eventually(() => expect(finish).toHaveBeenCalled());
  // Recorded after the delivery, so the reloaded page must show exactly the same amounts.
  const things = [before.amount(Diamond), before.save.userData.shopData.growthFund.gainRewards];
  expect(orders(before)).toEqual([[pid, 'paid']]);
  before.close();

  const after = await open();
  after.controllers.set('PassCardController', passes);
  await checkOrders(after);
  await eventually(() => expect(orders(after)).toEqual([[pid, 'finished']]));
  expect([after.amount(Diamond), after.save.userData.shopData.growthFund.gainRewards]).toEqual(things);
  // Both pages share this double. One call in total means that the reload did not open the track a
  // second time.
  expect(takePassCard).toHaveBeenCalledTimes(pid === '170007' ? 1 : 0);
});

test('keeps an order until the feature that can add its reward is loaded', async () => {
  const page = await open();
  const { featuresLoaded: featuresCame } = await import('#common/Feature');
  const { hasPaidButUndelivered: isPaidFor } = await import('#common/rewards/rewardHandlers');
  const wanted = () => isPaidFor(Kind.REWARD_TYPE_NATIONAL_PASS);
  await buyOutsideGame(page, '170007', Point.POINT_HOT_SELL);
  // The order is paid, but the page has not received a list with it yet.
  expect(wanted()).toBe(false);
  await checkOrders(page);
  // No controller can take the pass, so the order stays unfinished, no window opens, and the game
  // remembers that the reward is paid for.
  expect([orders(page), rewardWindows, wanted()]).toEqual([[['170007', 'paid']], [], true]);
  const takePassCard = vi.fn();
  page.controllers.set('PassCardController', { canTake: () => true, takePassCard });
  // Emitted after the controller is set, because the waiting order is tried again at this signal
  // and must find it.
  featuresCame.emit();
  await eventually(() => expect(orders(page)).toEqual([['170007', 'finished']]));
  expect(takePassCard).toHaveBeenCalledTimes(1);
  await checkOrders(page);
  expect(wanted()).toBe(false);
});

test('replaces tools by energy if their event ends before the delivery, and refuses to sell them afterwards', async () => {
  const { controls } = game.server;
  controls.setEvents([...(openEvents('45') ?? [])]);
  const page = await open();
  const held = () => [Pickaxe, Diamond, Power].map((type) => page.amount(type));
  const before = held();
  // Differences from the start, in the order pickaxes, diamonds, energy.
  const gained = () => held().map((amount, i) => amount - (before[i] ?? 0));
  await buyOutsideGame(page, '180112', Point.ACTIVITY_GIFT);
  await checkOrders(page);
  await eventually(() => expect(gained()).toEqual([15, 60, 60]));
  await buyOutsideGame(page, '180112', Point.ACTIVITY_GIFT);
  // The second pack is paid while the event runs, but fetched only after its end.
  controls.setEvents([]);
  await checkOrders(page);
  // The pickaxes stay at 15. The 15 of the second pack become 15 × 10 = 150 energy, added to the 2
  // × 60 from both packs, which makes 270.
  await eventually(() => expect(gained()).toEqual([15, 120, 120 + 15 * 10]));
  // The replacement is merged with the pack's own energy: one entry of 210 instead of 150 and 60.
  expect(rewardWindows.at(-1)).toEqual([15 * 10 + 60, 60]);
  expect(await buy(page, '180113', Point.ACTIVITY_GIFT)).not.toBe(NONE);
});

/** Opens the game with the rules of the mine event. */
async function openMine(): Promise<GamePage> {
  const page = await open();
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { GameStoneController } = await import('#events/gamestone/GameStoneController');
  const { instance } = page.game.Entry;
  // The manager needs the events before the controller starts, since the controller's rules depend
  // on them.
  ActivityManager.data = game.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance?.addManager(ActivityManager);
  instance?.addController(GameStoneController).gameStart();
  return page;
}

test('adds bought tools even if older tools expired with the last event run', async () => {
  game.server.controls.setEvents([...(openEvents('45') ?? [])]);
  const page = await openMine();
  const { recordExpired: noteGone } = await import('#activity/boughtTools');
  const [tools, energy] = [page.amount(Pickaxe), page.amount(Power)];
  // Records as many expired pickaxes as the pack contains. If the delivery were set off against
  // them, the player would gain none.
  noteGone(Pickaxe, 15);
  await buyOutsideGame(page, '180112', Point.ACTIVITY_GIFT);
  await checkOrders(page);
  await eventually(() => expect(orders(page)).toEqual([['180112', 'finished']]));
  expect([page.amount(Pickaxe) - tools, page.amount(Power) - energy, rewardWindows]).toEqual([15, 60, [[15, 60, 60]]]);
});

test('replaces granted tools by energy for a player who returns after their event', async () => {
  const { controls } = game.server;
  controls.setEvents([...(openEvents('45') ?? [])]);
  const before = await openMine();
  const [diamonds, energy] = [before.amount(Diamond), before.amount(Power)];
  await buyOutsideGame(before, '180112', Point.ACTIVITY_GIFT);
  // The server handles the request, but the page crashes without having seen the answer. The next
  // page starts after the event has ended.
  controls.loseNextResponse(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
  await checkOrders(before);
  before.crash();
  controls.setEvents([]);
  const after = await openMine();
  await checkOrders(after);
  await eventually(() => expect(orders(after)).toEqual([['180112', 'finished']]));
  const held = [Pickaxe, Diamond, Power].map((type) => after.amount(type));
  // No pickaxes remain. Their 150 energy comes on top of the pack's 60, and the window shows 210
  // energy and 60 diamonds.
  expect([held, rewardWindows]).toEqual([[0, diamonds + 60, energy + 60 + 15 * 10], [[15 * 10 + 60, 60]]]);
});

test('delivers an order once if a newer list arrives while the game closes the order', async () => {
  const page = await open();
  const { Pay } = page.game.SDKManager;
  const coins = (orderId: string, amount: number) =>
    make(PayOrderSchema, {
      orderId,
      pointType: Point.POINT_GIFT,
      pid: orderId,
      rewards: [{ type: Kind.REWARD_TYPE_COIN, amount }],
    });
  // Hands a list directly to the game, without the server, so that the test controls the order in
  // which lists arrive.
  Pay.queryOrderCall?.([coins('a', 5)]);
  await eventually(() => expect(rewardWindows).toEqual([[5]]));
  let refuse = (_reason: Error) => {};
  // The promise runs its function at once, so `refuse` is ready before the game asks to finish the
  // order. The request stays open until the test rejects it.
  vi.spyOn(Pay, 'finshBuy').mockReturnValue(new Promise((_resolve, reject) => (refuse = reject)));
  Pay.queryOrderCall?.([coins('a', 5)]);
  // This empty list arrives while order 'a' is still being finished. Neither it nor the later
  // refusal may lead to a second delivery of 'a'.
  Pay.queryOrderCall?.([]);
  await eventually(() => expect(Pay.finshBuy).toHaveBeenCalled());
  refuse(new Error('closed already'));
  Pay.queryOrderCall?.([coins('b', 7)]);
  await eventually(() => expect(rewardWindows.at(-1)).toEqual([7]));
  expect(rewardWindows).toEqual([[5], [7]]);
});

test('delivers a valid order that follows an invalid one', async () => {
  const page = await open();
  const order = (orderId: string, type: Kind) =>
    make(PayOrderSchema, { orderId, pointType: Point.POINT_GIFT, pid: orderId, rewards: [{ type, amount: 5 }] });
  // Both orders go to the delivery in one call. The first has a reward that cannot be delivered,
  // and it must not hold up the second.
  await purchaseDoubles
    .get(page)
    ?.delivery.getOrderReward([order('bad', Kind.REWARD_TYPE_COOK), order('good', Kind.REWARD_TYPE_COIN)]);
  // Only the id of the delivered order is stored.
  expect([page.save.userResData.getOrderIdsByType(0), rewardWindows]).toEqual([['good'], [[5]]]);
});

test('keeps what the player gets and spends during a delivery', async () => {
  const page = await open();
  await buyOutsideGame(page, '180018');
  const before = [page.amount(Coin), page.amount(Diamond)];
  game.server.controls.holdResponses();
  const search = checkOrders(page);
  // Gives the check time to send its request, so that the changes below fall between the request
  // and its response.
  await new Promise((resolve) => setTimeout(resolve, 100));
  page.save.userResData.addResource(Coin, 25);
  page.save.userResData.minusResource(Diamond, 3);
  page.save.userData.unclaimedData.addItem('10001', 0);
  game.server.controls.releaseResponses();
  await search;
  // The delivered 80 diamonds and the 3 spent meanwhile both count: a gain of 77. Replacing the
  // save by the server's copy would lose the 25 coins.
  expect([page.amount(Coin), page.amount(Diamond)]).toEqual([(before[0] ?? 0) + 25, (before[1] ?? 0) + 80 - 3]);
  expect(page.save.userData.unclaimedData.unclaimedItemData.countOf('10001')).toBe(1);
});

test('starts a store card when its order is finished, and extends it with a second one', async () => {
  const page = await open();
  const updateStoreCardDatas = vi.fn();
  page.controllers.set('StoreHotSaleController', { updateStoreCardDatas });
  // Length of the first store card in days, from times in seconds; undefined without a card.
  const days = () => {
    const [card] = game.server.accounts.find(page.uid)?.storeCards ?? [];
    return card && (card.endTime - card.startTime) / 86_400;
  };
  await buy(page, '170002', Point.POINT_HOT_SELL);
  await eventually(() => expect(days()).toBe(7));
  const { orderId = '' } = game.server.accounts.find(page.uid)?.orders[0] ?? {};
  // The server can forget the finished order, and refuse this.
  await page.game.SDKManager.Pay.finshBuy(Point.POINT_HOT_SELL, '170002', orderId).catch(() => {});
  // Finishing the same order again must not extend the card.
  expect(days()).toBe(7);
  await buy(page, '170003', Point.POINT_HOT_SELL);
  // The second card adds 30 days to the first: 7 + 30 = 37.
  await eventually(() => expect(days()).toBe(37));
  await eventually(() => expect(updateStoreCardDatas).toHaveBeenCalledTimes(2));
});

const SAVINGS = 90;

/** Opens the game with the code of the piggy bank. */
async function openBank() {
  const page = await open();
  const { BankController } = await import('#store/bank/BankController');
  await import('#store/bank/register');
  const bank = new BankController();
  page.controllers.set('BankController', bank);
  return { page, bank };
}

/** Fills the piggy bank, and pays for it. The game has not requested the paid orders yet. */
async function payBank(page: GamePage): Promise<void> {
  const configData = make(BankSchema, { id: '1230001', level: 1 });
  // Fills the bank in the page's save. The order below names the same 90 diamonds as its reward.
  Object.assign(page.save.userData.activityData.bankData, { value: SAVINGS, configData });
  const wish = make(NcIapBuySchema, {
    pointType: Point.PIGGY_BANK,
    pid: '1230001',
    rewards: [{ type: Kind.REWARD_TYPE_DIAMOND, amount: SAVINGS }],
  });
  const request = page.game.NetworkManager.session.POST(EnMid.MID_NC_IAP_BUY, wish);
  // The response can be read only after the queue has sent the request.
  await page.game.SaveUserDataRequestQueue.appendRequest(request);
  game.server.controls.pay(page.uid, request.response?.takeResponsePart(NsIapBuySchema)?.content.orderId ?? '');
}

test('keeps the diamonds of a bought piggy bank until it is opened, even after a reload', async () => {
  const { page, bank } = await openBank();
  const before = page.amount(Diamond);
  await payBank(page);
  await checkOrders(page);
  await eventually(() => expect(orders(page)).toEqual([['1230001', 'finished']]));
  // The order is finished, yet the diamonds are not in the balance and no window has opened: they
  // wait in the bank.
  expect([bank.canTakeReward(), page.amount(Diamond), rewardWindows]).toEqual([true, before, []]);
  page.close();

  const again = await openBank();
  await checkOrders(again.page);
  const [reward] = again.bank.userBankData?.rewards ?? [];
  // The reload checks the orders once more, and the bank must still hold one reward, not two.
  expect([again.bank.userBankData?.rewards.length, reward?.amount]).toEqual([1, SAVINGS]);
  expect(reward && again.bank.takeBankReward(reward)).toBe(true);
  expect([again.page.amount(Diamond) - before, again.bank.canTakeReward()]).toEqual([SAVINGS, false]);
});

test('delivers a piggy bank once if the phone ends the game when it has stored the id of the order', async () => {
  const { page } = await openBank();
  await payBank(page);
  const { PlayerManager } = page.game;
  // Kept before the spy replaces it. Otherwise the replacement would call itself without end.
  const write = PlayerManager.synchronizeUserData;
  vi.spyOn(PlayerManager, 'synchronizeUserData').mockImplementation(() => {
    const result = write();
    // Crashes after the real write, so the id of the order is already in storage when the page
    // ends.
    if (page.save.userResData.getOrderIdsByType(0).length) page.crash();
    return result;
  });
  await checkOrders(page);
  await eventually(() => expect(page.save.userResData.getOrderIdsByType(0)).toHaveLength(1));

  const again = await openBank();
  await checkOrders(again.page);
  await eventually(() => expect(orders(again.page)).toEqual([['1230001', 'finished']]));
  // The stored id tells the new page that the goods have been delivered. It only finishes the
  // order, and the bank keeps a single reward of 90.
  expect(again.bank.userBankData?.rewards.map(({ amount }) => amount)).toEqual([SAVINGS]);
});
