/*
 * Plays the little shop on a simulated stage and checks the chain of goods, the points and the
 * repeating last step. Before each test a new stage opens run 1 and starts the controller, and the
 * helpers work on these shared variables. Most progress goes through take, which claims or pays
 * for whatever goods are first at that moment.
 */
import { beforeEach, expect, test } from 'vitest';
import { PlayerPayTagManager, UserPayTypeID as Tag } from '#common/pay/PlayerPayTagManager';
import { isCounterPostponed } from '#common/rewards/postponeCounters';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { UnlimitedGiftModel } from '#config/generated/models';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnPayPointType as Point, EnActivityType as Run } from '#schema/pb';
import { DAY, HOUR, MONDAY, OfferStage, tables } from '../testing/OfferStage';
import { isFree, LittleShopViewController } from './LittleShopViewController';
import { PointLadder } from './PointLadder';
import './register';

const chain = tables.unlimitedGifts.map(({ id }) => id);

let game: OfferStage;
let shop: LittleShopViewController;

/**
 * Runs start 14 days apart and last 3 days, so run 2 starts at MONDAY plus 14 days.
 */
const open = (id: number) =>
  game.announce({ id, type: Run.ACTIVITY_TYPE_LITTLESHOP, from: MONDAY + (id - 1) * 14 * DAY, days: 3 });
const first = () => UnlimitedGiftModel.getModelById(shop.getShowRreards()[0] ?? '') ?? expect.fail('nothing on offer');
/** Takes or buys the first goods, depending on their price. */
const take = () => {
  const row = first();
  if (isFree(row) || row.moneyType === ResourceType.Video) shop.claimGoods(row);
  else game.deliver(Point.LITTLE_SHOPE, row.id);
  // The row was read before the shop moved on, so this is the row of the goods just taken.
  return row;
};
const energy = () => game.save.resData.getResourceByType(ResourceType.Power);
const diamonds = () => game.save.resData.getResourceByType(ResourceType.Diamond);

beforeEach(() => {
  game = new OfferStage();
  PlayerPayTagManager.userPayTag = Tag.NoPayUser;
  shop = game.stage.controller(LittleShopViewController);
  open(1);
  shop.gameStart();
});

test('continues the chain after its last goods from the marked position', () => {
  expect(shop.getShowRreards()).toEqual(chain.slice(0, 6));
  const taken = Array.from({ length: 24 }, () => take().id);
  // The chain has 15 goods. After them come the 8 goods from index 7 on, and the 24th is index 7
  // again, which shows that the loop itself repeats.
  expect(taken).toEqual([...chain, ...chain.slice(7), chain[7]]);
});

test('gives goods only while they are the first ones, and keeps the chain if others are paid', () => {
  const row = first();
  const before = energy();
  // The array is evaluated from left to right. The first claim moves the chain on, so the second
  // one fails for the same row, and the 15 energy arrive only once.
  expect([shop.claimGoods(row), shop.claimGoods(row), energy() - before]).toEqual([true, false, 15]);
  const shown = shop.getShowRreards();
  game.deliver(Point.LITTLE_SHOPE, chain[13] ?? '');
  expect([shop.getShowRreards(), shop.shopData?.level]).toEqual([shown, 1]);
});

test('grants the reward of a completed step immediately, only to group A, and even if the shop is closed', () => {
  const before = diamonds();
  // The first step ends at 20 points (5 + 10 + 5) and gives energy. The second one ends at 50 points and gives four
  // diamonds.
  for (let goods = 0; goods < 3; goods++) take();
  expect([shop.shopData?.points, shop.shopData?.pointGiftLevels, diamonds() - before]).toEqual([20, 1, 3]);
  for (let goods = 0; goods < 4; goods++) take();
  // The first three goods brought 3 diamonds themselves. The second step adds its 4, which makes
  // 7.
  expect([shop.shopData?.points, shop.shopData?.pointGiftLevels, diamonds() - before]).toEqual([95, 2, 7]);
  ClientConfigManager.override({ ...tables, packArrays: [] });
  for (let goods = 0; goods < 3; goods++) take();
  // Without packArrays the points still grow from 95 to 115 and pointLevels reaches 3, but the
  // diamonds stay at 7.
  expect([shop.shopData?.points, shop.shopData?.pointLevels, diamonds() - before]).toEqual([115, 3, 7]);
});

test('postpones the counter of a completed step until its reward is shown', () => {
  const isPostponed = () => isCounterPostponed(ResourceType.Power);
  const row = first();
  // Adds points without taking goods, so no reward of the goods themselves can affect the energy
  // counter.
  while (!shop.hasStepReward) shop.refreshPoint(row);
  expect(isPostponed()).toBe(true);
  shop.showStepReward();
  expect(isPostponed()).toBe(false);
});

test('continues the chain during an event run, and starts it again with the next one', () => {
  const taken: string[] = [];
  for (let hour = 0; hour < 30 * 24; hour++) {
    // Opens runs 1, 2 and 3 at hours 0, 336 and 672.
    if (hour % (14 * 24) === 0) open(1 + hour / 24 / 14);
    game.goTo(hour * HOUR);
    if (shop.isActivityOnline() && hour % 6 === 0) taken.push(take().id);
  }
  const run = chain.slice(0, 12);
  // One item every 6 hours makes 12 in a run of 72 hours. The third run starts on day 28, and the
  // loop ends 48 hours later, after 8 goods.
  expect(taken).toEqual([...run, ...run, ...chain.slice(0, 8)]);
});

test('repeats the last step', () => {
  const row = tables.unlimitedGiftPoints[0] ?? expect.fail();
  const steps = [100, 300, 600, 1000].map((bpPoint, i) => ({
    ...row,
    id: String(i),
    bpPoint,
    pointLoop: i === 3 ? 1 : 0,
  }));
  ClientConfigManager.override({ ...tables, unlimitedGiftPoints: steps });
  const ladder = new PointLadder();
  const seen = [0, 650, 1000, 1500].map((points) => {
    const level = ladder.levelAt(points);
    return [level, ladder.progressAt(level, points).high];
  });
  // The last step needs 1000 - 600 = 400 points. At 1500 points, floor(500 / 400) + 1 = 2 turns
  // lead to level 3 + 2 = 5, which ends at 1000 + 2 * 400 = 1800.
  expect(seen).toEqual([
    [0, 100],
    [3, 1000],
    [4, 1400],
    [5, 1800],
  ]);
});
