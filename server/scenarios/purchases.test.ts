import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  BankSchema,
  EnMid,
  EnRewardType as Kind,
  NcIapBuySchema,
  NsIapBuySchema,
  PayOrderSchema,
  EnPayPointType as Point,
} from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { buy, openTill, orderOnly } from './openTill';

const { Coin, Diamond, Pickaxe, Power } = ResourceType;
const NONE = 0;
const CANCEL = 1;

const game = freshServer();
/** What the box of rewards has shown. */
let boxes: readonly number[][];

const tills = new WeakMap<GamePage, Awaited<ReturnType<typeof openTill>>>();

/** Opens the game in the player's browser. */
async function open(): Promise<GamePage> {
  const page = await game.openPage();
  const till = await openTill(page, game.server.world.versionConfig.enableIap);
  tills.set(page, till);
  boxes = till.boxes;
  return page;
}

const orders = (page: GamePage) => game.server.accounts.find(page.uid)?.orders.map(({ pid, state }) => [pid, state]);
const look = (page: GamePage) => page.game.SDKManager.Pay.queryOrder();

test('what is bought is paid, delivered, shown and closed, once', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  expect(await buy(page, '180018')).toBe(NONE);
  await eventually(() => expect(orders(page)).toEqual([['180018', 'finished']]));
  expect([page.amount(Diamond) - before, boxes]).toEqual([80, [[80]]]);
  expect(page.save.userData.playerData.userRechargeAmount).toBe(6);
  expect(game.server.accounts.find(page.uid)?.payTag).toEqual({ tag: 1290006, rechargeAmount: 600 });
  expect(page.save.userResData.getOrderIdsByType(0)).toHaveLength(1);
  await look(page);
  expect([page.save.userResData.getOrderIdsByType(0), boxes.length]).toEqual([[], 1]);
});

test('who turns back at the till pays nothing and gets nothing', async () => {
  const page = await open();
  Object.assign(tills.get(page) ?? {}, { agrees: false });
  const before = page.amount(Diamond);
  expect(await buy(page, '180018')).toBe(CANCEL);
  await look(page);
  expect([orders(page), page.amount(Diamond), boxes]).toEqual([[['180018', 'open']], before, []]);
});

test('money in the balance pays before the till asks for any, as far as it lasts', async () => {
  const page = await open();
  Object.assign(tills.get(page) ?? {}, { agrees: false });
  game.server.controls.topUp(page.uid, 700);
  expect(await buy(page, '180018')).toBe(NONE);
  await eventually(() => expect([orders(page), boxes]).toEqual([[['180018', 'finished']], [[80]]]));
  expect(await buy(page, '180018')).toBe(CANCEL);
  expect(game.server.accounts.find(page.uid)?.credit.fen).toBe(100);
});

test('a payment whose answer gets lost is told by what the server lists', async () => {
  const page = await open();
  game.server.controls.loseNextAnswer(EnMid.MID_NC_PLAY_PAY);
  expect(await buy(page, '180018')).toBe(NONE);
  await eventually(() => expect([orders(page), boxes]).toEqual([[['180018', 'finished']], [[80]]]));
  game.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_PLAY_PAY);
  expect(await buy(page, '180018')).toBe(CANCEL);
});

test('a pack still comes when the list of paid orders gets lost twice in a row', async () => {
  const page = await open();
  await buyAside(page, '180018');
  for (let time = 0; time < 2; time++) {
    game.server.controls.loseNextAnswer(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
    await look(page);
  }
  await look(page);
  await eventually(() => expect([orders(page), boxes]).toEqual([[['180018', 'finished']], [[80]]]));
});

/** Orders goods that are paid behind the game's back, as a payment service does when the game is closed. */
async function buyAside(page: GamePage, pid: string, pointType = Point.POINT_GIFT): Promise<void> {
  game.server.controls.pay(page.uid, await orderOnly(page, pid, pointType));
}

test.each([
  ['a plain question', false],
  ['a question after another payment', true],
])('what is paid while %s is on its way comes, too', async (_what, poll) => {
  const page = await open();
  const { Pay } = page.game.SDKManager;
  await buyAside(page, '180010');
  const id = await orderOnly(page, '180018');
  game.server.controls.delayAnswers(200);
  const older = Pay.queryOrder(poll);
  await new Promise((resolve) => setTimeout(resolve, 100));
  game.server.controls.pay(page.uid, id);
  await Pay.queryOrder(true, id);
  await older;
  await eventually(() => expect(orders(page)?.map(([, state]) => state)).toEqual(['finished', 'finished']));
  expect(boxes).toHaveLength(2);
});

test('who has paid while a save was long on its way has his goods all the same; another tap shows a spinner', async () => {
  const page = await open();
  const { PlayerManager, SaveUserDataRequestQueue, SDKManager } = page.game;
  await buyAside(page, '180018');
  const letGo = PlayerManager.requests.begin();
  await SDKManager.Pay.queryOrder(true);
  letGo();
  game.server.controls.holdAnswers();
  await eventually(() => expect(SaveUserDataRequestQueue.isProcessing).toBe(true));
  const { LoadingManager } = await import('#framework/views/LoadingManager');
  const [showLoading, hideLoading] = [vi.fn(() => 7), vi.fn()];
  vi.spyOn(LoadingManager, 'instance', 'get').mockReturnValue({ showLoading, hideLoading } as never);
  const looked = SDKManager.Pay.queryOrder(true);
  expect(showLoading).toHaveBeenCalledTimes(1);
  game.server.controls.releaseAnswers();
  await looked;
  expect(hideLoading).toHaveBeenCalledExactlyOnceWith(7);
  await eventually(() => expect([orders(page), boxes]).toEqual([[['180018', 'finished']], [[80]]]));
});

test('an order that the server refuses to close is not asked for again at once', async () => {
  const { Pay } = (await open()).game.SDKManager;
  await expect(Pay.finshBuy(Point.POINT_GIFT, '180018', 'unknown')).rejects.toThrow();
  expect(Pay.mayHaveUnreportedOrders).toBe(false);
});

test('of two paid orders each query brings one, and both arrive', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  await buyAside(page, '180018');
  await buyAside(page, '180010');
  await look(page);
  await eventually(() => expect(orders(page)?.map(([, state]) => state)).toEqual(['finished', 'paid']));
  expect(boxes).toEqual([[80]]);
  await look(page);
  await eventually(() => expect(orders(page)?.map(([, state]) => state)).toEqual(['finished', 'finished']));
  expect([boxes.length, page.amount(Diamond) - before]).toEqual([2, 80 + 140]);
});

test.each([
  ['a pack', '180018', Point.POINT_GIFT],
  ['a fund', '170012', Point.POINT_HOT_SELL],
  ['a track of a pass', '170007', Point.POINT_HOT_SELL],
])('%s whose closing got lost is closed after a reload, and given once', async (_what, pid, point) => {
  const takePassCard = vi.fn();
  const passes = { canTake: () => true, takePassCard };
  const before = await open();
  before.controllers.set('PassCardController', passes);
  await buyAside(before, pid, point);
  game.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IAP_FINISH_BUY);
  await look(before);
  await eventually(() => expect(before.save.userResData.getOrderIdsByType(0)).toHaveLength(1));
  const things = [before.amount(Diamond), before.save.userData.shopData.growthFund.gainRewards];
  expect(orders(before)).toEqual([[pid, 'paid']]);
  before.close();

  const after = await open();
  after.controllers.set('PassCardController', passes);
  await look(after);
  await eventually(() => expect(orders(after)).toEqual([[pid, 'finished']]));
  expect([after.amount(Diamond), after.save.userData.shopData.growthFund.gainRewards]).toEqual(things);
  expect(takePassCard).toHaveBeenCalledTimes(pid === '170007' ? 1 : 0);
});

test('what only an event can take waits for its code, which is wanted for it, and then comes by itself', async () => {
  const page = await open();
  const { featuresLoaded: featuresCame } = await import('#common/Feature');
  const { hasPaidButUndelivered: isPaidFor } = await import('#common/rewards/rewardHandlers');
  const wanted = () => isPaidFor(Kind.REWARD_TYPE_NATIONAL_PASS);
  await buyAside(page, '170007', Point.POINT_HOT_SELL);
  expect(wanted()).toBe(false);
  await look(page);
  expect([orders(page), boxes, wanted()]).toEqual([[['170007', 'paid']], [], true]);
  const takePassCard = vi.fn();
  page.controllers.set('PassCardController', { canTake: () => true, takePassCard });
  featuresCame.emit();
  await eventually(() => expect(orders(page)).toEqual([['170007', 'finished']]));
  expect(takePassCard).toHaveBeenCalledTimes(1);
  await look(page);
  expect(wanted()).toBe(false);
});

test('tools of an event that ends before they arrive have become energy, and nobody can buy them then', async () => {
  const { controls } = game.server;
  controls.setEvents([...(openEvents('45') ?? [])]);
  const page = await open();
  const held = () => [Pickaxe, Diamond, Power].map((type) => page.amount(type));
  const before = held();
  const gained = () => held().map((amount, i) => amount - (before[i] ?? 0));
  await buyAside(page, '180112', Point.ACTIVITY_GIFT);
  await look(page);
  await eventually(() => expect(gained()).toEqual([15, 60, 60]));
  await buyAside(page, '180112', Point.ACTIVITY_GIFT);
  controls.setEvents([]);
  await look(page);
  await eventually(() => expect(gained()).toEqual([15, 120, 120 + 15 * 10]));
  expect(boxes.at(-1)).toEqual([15 * 10 + 60, 60]);
  expect(await buy(page, '180113', Point.ACTIVITY_GIFT)).not.toBe(NONE);
});

/** Opens the game with the mine as the server lists it. */
async function openMine(): Promise<GamePage> {
  const page = await open();
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { GameStoneController } = await import('#events/gamestone/GameStoneController');
  const { instance } = page.game.Entry;
  ActivityManager.data = game.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance?.addManager(ActivityManager);
  instance?.addController(GameStoneController).gameStart();
  return page;
}

test('tools that are bought come as tools, though earned ones went with the run before', async () => {
  game.server.controls.setEvents([...(openEvents('45') ?? [])]);
  const page = await openMine();
  const { recordExpired: noteGone } = await import('#activity/boughtTools');
  const [tools, energy] = [page.amount(Pickaxe), page.amount(Power)];
  noteGone(Pickaxe, 15);
  await buyAside(page, '180112', Point.ACTIVITY_GIFT);
  await look(page);
  await eventually(() => expect(orders(page)).toEqual([['180112', 'finished']]));
  expect([page.amount(Pickaxe) - tools, page.amount(Power) - energy, boxes]).toEqual([15, 60, [[15, 60, 60]]]);
});

test('tools that were given as the line broke come as energy to whoever returns after their event', async () => {
  const { controls } = game.server;
  controls.setEvents([...(openEvents('45') ?? [])]);
  const before = await openMine();
  const [diamonds, energy] = [before.amount(Diamond), before.amount(Power)];
  await buyAside(before, '180112', Point.ACTIVITY_GIFT);
  controls.loseNextAnswer(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
  await look(before);
  before.crash();
  controls.setEvents([]);
  const after = await openMine();
  await look(after);
  await eventually(() => expect(orders(after)).toEqual([['180112', 'finished']]));
  const held = [Pickaxe, Diamond, Power].map((type) => after.amount(type));
  expect([held, boxes]).toEqual([[0, diamonds + 60, energy + 60 + 15 * 10], [[15 * 10 + 60, 60]]]);
});

test('a list that begins with a broken order still brings the good one behind it', async () => {
  const page = await open();
  const order = (orderId: string, type: Kind) =>
    make(PayOrderSchema, { orderId, pointType: Point.POINT_GIFT, pid: orderId, rewards: [{ type, amount: 5 }] });
  await tills
    .get(page)
    ?.delivery.getOrderReward([order('bad', Kind.REWARD_TYPE_COOK), order('good', Kind.REWARD_TYPE_COIN)]);
  expect([page.save.userResData.getOrderIdsByType(0), boxes]).toEqual([['good'], [[5]]]);
});

test('what the player wins while the goods are on their way stays won', async () => {
  const page = await open();
  await buyAside(page, '180018');
  const before = [page.amount(Coin), page.amount(Diamond)];
  game.server.controls.holdAnswers();
  const search = look(page);
  await new Promise((resolve) => setTimeout(resolve, 100));
  page.save.userResData.addResource(Coin, 25);
  page.save.userResData.minusResource(Diamond, 3);
  page.save.userData.unclaimedData.addItem('10001', 0);
  game.server.controls.releaseAnswers();
  await search;
  expect([page.amount(Coin), page.amount(Diamond)]).toEqual([(before[0] ?? 0) + 25, (before[1] ?? 0) + 80 - 3]);
  expect(page.save.userData.unclaimedData.unclaimedItemData.countOf('10001')).toBe(1);
});

test('a card of the store begins when its order is closed, and a second one prolongs it', async () => {
  const page = await open();
  const updateStoreCardDatas = vi.fn();
  page.controllers.set('StoreHotSaleController', { updateStoreCardDatas });
  const days = () => {
    const [card] = game.server.accounts.find(page.uid)?.storeCards ?? [];
    return card && (card.endTime - card.startTime) / 86_400;
  };
  await buy(page, '170002', Point.POINT_HOT_SELL);
  await eventually(() => expect(days()).toBe(7));
  const { orderId = '' } = game.server.accounts.find(page.uid)?.orders[0] ?? {};
  await page.game.SDKManager.Pay.finshBuy(Point.POINT_HOT_SELL, '170002', orderId);
  expect(days()).toBe(7);
  await buy(page, '170003', Point.POINT_HOT_SELL);
  await eventually(() => expect(days()).toBe(37));
  await eventually(() => expect(updateStoreCardDatas).toHaveBeenCalledTimes(3));
});

test('a bought bank waits for its knocks, also when the page was closed before', async () => {
  const openBank = async () => {
    const page = await open();
    const { BankController } = await import('#store/bank/BankController');
    await import('#store/bank/rows');
    const bank = new BankController();
    page.controllers.set('BankController', bank);
    return { page, bank };
  };
  const VALUE = 90;
  const { page, bank } = await openBank();
  const configData = make(BankSchema, { id: '1230001', level: 1 });
  Object.assign(page.save.userData.activityData.bankData, { value: VALUE, configData });
  const before = page.amount(Diamond);
  const wish = make(NcIapBuySchema, {
    pointType: Point.PIGGY_BANK,
    pid: '1230001',
    rewards: [{ type: Kind.REWARD_TYPE_DIAMOND, amount: VALUE }],
  });
  const request = page.game.NetworkManager.session.POST(EnMid.MID_NC_IAP_BUY, wish);
  await page.game.SaveUserDataRequestQueue.appendRequest(request);
  game.server.controls.pay(page.uid, request.response?.takeResponsePart(NsIapBuySchema)?.content.orderId ?? '');
  await look(page);
  await eventually(() => expect(orders(page)).toEqual([['1230001', 'finished']]));
  expect([bank.canTakeReward(), page.amount(Diamond), boxes]).toEqual([true, before, []]);
  page.close();

  const again = await openBank();
  await look(again.page);
  const [reward] = again.bank.userBankData?.rewards ?? [];
  expect([again.bank.userBankData?.rewards.length, reward?.amount]).toEqual([1, VALUE]);
  expect(reward && again.bank.takeBankReward(reward)).toBe(true);
  expect([again.page.amount(Diamond) - before, again.bank.canTakeReward()]).toEqual([VALUE, false]);
});
