/*
 * Tests which goods the shops offer, when they are refreshed, and what a purchase changes in the
 * save data. The tests use the tables of the game and a headless stage, so a change of prices,
 * limits or refresh hours in the tables can break them. beforeEach() builds a new stage with its
 * own controllers at 9:00 of day 0, and the tests then move the clock with at(). Several tests
 * call shown() or getShowModelByType() after that, so that a due refresh happens before they read
 * the counts.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { startOfDay } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { Stage } from '#hosts/headless/Stage';
import { readConfig } from '#tools/schema/packConfig';
import { coolDownText, nextRefreshHour, timeUntilHour } from './refreshTimes';
import { BuyPoint, StoreBuyController } from './StoreBuyController';
import { StoreViewController } from './StoreViewController';

const tables = readConfig(['content/tables']);
const HOUR = 3600;
/** Unix time in seconds of a midnight in the game's time zone. */
const DAY = startOfDay(20_600);

let store: StoreViewController;
let buys: StoreBuyController;
let toasts: string[];

/**
 * Hours may have fractions or go past 24: at(9.25) is 9:15, and at(1, 1) is the same time as
 * at(25), 1:00 on the next day.
 */
const at = (hour: number, day = 0): void => TickManager.syncTimestamp(DAY + (day * 24 + hour) * HOUR);
const save = () => PlayerManager.instance?.userData ?? expect.fail();
const shown = (type: ShopType) => store.getShowModelByType(type).map(({ id }) => id);
const left = (id: string): number => save().shopData.getGoodsBuyNumberById(id, 99);
const row = (id: string): ShopModel => ShopModel.getModelById(id) ?? expect.fail(id);
const buyIt = (id: string): boolean => buys.buyGoodsById(id, BuyPoint.ShopButton);
const give = (type: ResourceType, amount: number): void => void save().resData.setResourceByType(type, amount);
const held = (type: ResourceType): number => save().resData.getResourceByType(type);

beforeEach(() => {
  const stage = new Stage();
  stage.entry.addManager(PlayerManager);
  ClientConfigManager.override(tables);
  toasts = [];
  stage.entry.addManager(TipsManager);
  // Collects the messages instead of showing them, so that a test can check which ones appear and
  // in which order.
  vi.spyOn(TipsManager.prototype, 'show').mockImplementation((text) => void toasts.push(String(text)));
  // 9:00 is before the noon refresh of the daily goods, so a test can reach that refresh by moving
  // the clock to 12.
  at(9);
  store = stage.entry.addController(StoreViewController);
  buys = stage.entry.addController(StoreBuyController);
});

test('refreshes goods at each hour of the table once a day, and at midnight', () => {
  const hours = Object.assign(new ShopModel(), { RefreshTime: '20,10' });
  // The hours are unsorted on purpose of the check: the result is the nearest later hour, not the
  // first in the list. At exactly 10:00 that hour has passed, so the next is 20, and after 20:00
  // it is 10 again.
  expect([9, 10, 19.9, 20.25].map((hour) => nextRefreshHour(hours, DAY + hour * HOUR))).toEqual([10, 20, 20, 10]);
  expect(timeUntilHour(10, DAY + 8.5 * HOUR)).toBe('1:30:00');
  // 10:00 has passed, so this is the time until midnight. The goods are refreshed then, too.
  expect(timeUntilHour(10, DAY + 20.5 * HOUR)).toBe('3:30:00');
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds. The hours are left out if there are none,
  // and zero or negative times give "NO".
  expect([3725, 65, 0, -3].map(coolDownText)).toEqual(['1:02:05', '1:05', 'NO', 'NO']);
});

test('shows six daily goods for thirty days, refreshes them at noon and midnight, and gives the free one once each time', () => {
  let taken = 0;
  const seen = new Set<string>();
  // Runs through 30 days hour by hour, starting at 9:00 on the first day.
  for (let hour = 9; hour < 30 * 24; hour++) {
    at(hour);
    const goods = shown(ShopType.EveryDay);
    expect(goods).toHaveLength(6);
    expect(goods[0]).toBe('1090001');
    for (const id of goods) seen.add(id);
    if (buyIt('1090001')) taken++;
    // A purchase must not change which goods are on the shelf.
    expect(shown(ShopType.EveryDay)).toEqual(goods);
  }
  // Each day has two periods, one from midnight and one from noon. The first day starts at 9:00
  // and still has both, so 30 days give 2 × 30 = 60 free purchases.
  expect(taken).toBe(60);
  expect(held(ResourceType.Coin)).toBe(taken * 20);
  // Goods are not shown if they require items that the player has not discovered. Goods that cost a video are not shown
  // either, because this test has no videos.
  const available = store
    .getAllModelArrBuyType(ShopType.EveryDay)
    .filter(({ unlockitems, moneyType }) => !unlockitems.length && moneyType !== ResourceType.Video);
  // Over the 30 days, every available row must have been on the shelf at least once.
  expect([...seen].sort()).toEqual(available.map(({ id }) => id).sort());
});

test('adds goods to a shelf as soon as they are unlocked, and keeps the goods that are already there', () => {
  const seen = save().statisticData;
  const rows = store.getAllModelArrBuyType(ShopType.EveryDay);
  // Locks all rows except those with `first`, so that the free goods are alone on the shelf.
  for (const each of rows) if (!each.first) each.unlockitems = ['10013'];
  expect(shown(ShopType.EveryDay)).toEqual(['1090001']);
  buyIt('1090001');
  expect([shown(ShopType.EveryDay), left('1090001')]).toEqual([['1090001'], 0]);
  seen.mergeItemIdSet = new Set(['10013']);
  const full = shown(ShopType.EveryDay);
  // The five new goods fill the empty places without a refresh. The free goods stay at 0, as
  // otherwise an unlock would let the player take them twice.
  expect([full.length, left('1090001')]).toEqual([6, 0]);
  expect(shown(ShopType.EveryDay)).toEqual(full);
});

test('changes nothing if the player has too few diamonds or the goods are sold out', () => {
  const [sale = ''] = shown(ShopType.TimeDis);
  give(ResourceType.Diamond, 4);
  // The goods cost 5 diamonds, so 4 are too few. Neither the count nor the diamonds may change.
  expect([buyIt(sale), left(sale), held(ResourceType.Diamond)]).toEqual([false, 1, 4]);
  give(ResourceType.Diamond, 12);
  // 12 - 5 = 7 diamonds are left, and the single piece is sold.
  expect([buyIt(sale), left(sale), held(ResourceType.Diamond)]).toEqual([true, 0, 7]);
  expect(save().unclaimedData.unclaimedItemData.has(row(sale).items)).toBe(true);
  expect([buyIt(sale), held(ResourceType.Diamond)]).toEqual([false, 7]);
  expect(buyIt('nothing')).toBe(false);
  // The first message is for the missing diamonds, the second for the sold-out goods. The unknown
  // id fails without a message.
  expect(toasts).toEqual(['tishi_nodiamond', 'UI_gmcsbz']);
});

test('refreshes the whole shop if the player buys something after a refresh hour', () => {
  give(ResourceType.Diamond, 100);
  const goods = shown(ShopType.TimeDis);
  for (const id of goods) buyIt(id);
  at(1, 1);
  // shown() is deliberately not called after the clock moves: the purchase itself must carry out
  // the refresh of midnight, or the first goods would still be sold out.
  expect(buyIt(goods[0] ?? '')).toBe(true);
  // The refresh gives every row its full limit again, and the new purchase then takes one from the
  // first.
  expect(shown(ShopType.TimeDis).map(left)).toEqual(
    goods.map((id, index) => (index === 0 ? row(id).limitNum - 1 : row(id).limitNum)),
  );
});

test('waits between two videos, and makes the goods available again after a failed payment', () => {
  const video = row('1090002');
  shown(ShopType.EveryDay);
  expect(buys.minusBuyNumber(video)).toBe(true);
  at(9.25);
  // 15 minutes, or 900 seconds, after the video 900 seconds are still left, so the whole wait is
  // 1800 seconds.
  expect([left(video.id), store.videoCdCount(video)]).toEqual([1, 900]);
  buys.giveBackBuyNumber(video);
  // Giving the purchase back also ends the wait, so the player can try again at once.
  expect([left(video.id), store.videoCdCount(video) > 0]).toEqual([2, false]);
  buys.giveBackBuyNumber(video);
  // A second call must not raise the count above 2.
  expect(left(video.id)).toBe(2);
});

test('counts the purchases of energy from 0 each day', () => {
  store.getShowModelByType(ShopType.Power);
  // For these goods the number counts purchases made, not pieces left, so it starts at 0 and goes
  // up.
  save().shopData.setGoodsBuyNumberById('1090113', 3);
  at(23);
  store.getShowModelByType(ShopType.Power);
  expect(left('1090113')).toBe(3);
  at(0, 1);
  store.getShowModelByType(ShopType.Power);
  // Midnight sets the purchases of the first goods to 0, while 1090114 has 5.
  expect([left('1090113'), left('1090114')]).toEqual([0, 5]);
});

test('shows the red dot until the free goods are taken', () => {
  expect(store.isShowFreeRedSpot).toBe(true);
  buyIt('1090001');
  expect(store.isShowFreeRedSpot).toBe(false);
  // No shelf is read here, so the getter itself must notice the refresh at noon.
  at(12);
  expect(store.isShowFreeRedSpot).toBe(true);
});
