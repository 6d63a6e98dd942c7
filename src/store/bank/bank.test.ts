/*
 * Runs the piggy bank on a headless stage with the real content tables and a clock that the tests
 * set. The tests move the clock, feed orders or purchases into a fresh BankController, and check
 * the level, the savings, the rewards or the player's diamonds. The helpers read the save again on
 * each call, so they show the state after the latest step.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { BankModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { type BankData, EnRewardType, RewardItemSchema } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { BankController, type BankProgressInfo } from './BankController';
import { progressOf } from './savings';

const tables = readConfig(['content/tables']);
const HOUR = 3600;
const DAY = 24 * HOUR;
/** Unix time in seconds of a Monday, 00:00 in the game's time zone. */
const MONDAY = Date.UTC(2026, 5, 7, 16) / 1000;
const NOWHERE = { x: 0, y: 0 };

let stage: Stage;
let bank: BankController;
let gains: (BankProgressInfo | undefined)[];

const saved = (): BankData => {
  const { userBankData } = bank;
  if (!userBankData) throw new Error('The save has no piggy bank.');
  return userBankData;
};
/**
 * Sets the clock first, because the refresh has to see the new time to begin or end a week.
 */
const goTo = (time: number): void => {
  TickManager.syncTimestamp(time);
  bank.checkRefresh();
};
const bought = (amount: number) => make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_DIAMOND, amount });
const level = () => saved().configData?.level;
const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
const save = (orders: number, stars = 20): void => {
  for (let order = 0; order < orders; order++) bank.tryAddScore(stars, NOWHERE);
};

beforeEach(() => {
  stage = new Stage();
  stage.entry.addManager(PlayerManager);
  ClientConfigManager.override(tables);
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  // Level 12 is high enough for the piggy bank to open. The first test lowers it to 7 to close the
  // bank again.
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = 12;
  gains = [];
  stage.entry.getManager(EventManager)?.addListener(EventName.BANK_PROGRESS_UPDATE, (info) => gains.push(info));
  bank = stage.controller(BankController);
});

test('is open from Monday 8:00 until the end of Sunday, and only above a certain player level', () => {
  const isOpen = (time: number) => {
    goTo(time);
    return bank.canShow();
  };
  expect(isOpen(MONDAY + 8 * HOUR - 1)).toBe(false);
  expect(isOpen(MONDAY + 8 * HOUR)).toBe(true);
  expect([isOpen(MONDAY + 7 * DAY - 1), bank.getCountdownTime()]).toEqual([true, 0]);
  // One second later the week is over. The countdown stays at 0 and does not become negative.
  expect([isOpen(MONDAY + 7 * DAY), bank.getCountdownTime()]).toEqual([false, 0]);
  // The time checked next is a Tuesday, when the bank would be open, so only the level can close
  // it.
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = 7;
  expect(isOpen(MONDAY + 8 * DAY)).toBe(false);
});

test('is filled by orders up to its limit, and reports only once that it is full', () => {
  goTo(MONDAY + DAY);
  // With the rate 40, an order with 40 stars adds 10 diamonds.
  for (const stars of [40, 1, 0]) bank.tryAddScore(stars, NOWHERE);
  // 40 stars give 40 * 10 / 40 = 10. One star gives 0.25, which is raised to the minimum of 1. No
  // stars give the fixed amount of the table row, here 1.
  expect(bank.bankValue).toBe(10 + 1 + 1);
  // From 12, fifteen orders of 10 would reach 162, so the value stops at 160. The other orders
  // still send events, but no longer as the first to reach the limit.
  save(40, 40);
  expect([bank.bankValue, bank.limitScore, bank.getProgress()]).toEqual([160, 160, 1]);
  expect(gains.filter((info) => info?.isFirstLimit)).toHaveLength(1);
  expect(gains.at(-1)).toMatchObject({ isFirstLimit: false, showBankView: true });
});

test('rises by one level after a purchase, and starts the next week at the level that was bought', () => {
  goTo(MONDAY + DAY);
  save(40, 40);
  bank.onBankBuy([bought(160)]);
  expect([level(), bank.bankValue, saved().lastPayLevel]).toEqual([2, 160, 1]);
  goTo(MONDAY + 8 * DAY);
  expect([level(), bank.bankValue, saved().lastPayLevel]).toEqual([1, 0, 0]);
  // Buys levels 1, 2 and 3, which leaves the bank at level 4 with 3 as the last paid level. The
  // next week therefore starts at 3.
  for (let time = 0; time < 3; time++) bank.onBankBuy([bought(100)]);
  goTo(MONDAY + 15 * DAY);
  expect(level()).toBe(3);
  // Nothing was bought in the week before, so the level drops by one.
  goTo(MONDAY + 22 * DAY);
  expect(level()).toBe(2);
});

test('collects nothing after the highest level was bought, but still grants the bought diamonds weeks later', () => {
  goTo(MONDAY + DAY);
  // Uses the level as the amount, so each reward can be recognised: 1 + 2 + 3 + 4 = 10 diamonds in
  // total.
  for (const row of BankModel.modelsArray) bank.onBankBuy([bought(row.level)]);
  expect([level(), bank.canShow(), bank.isAvailable()]).toEqual([4, false, true]);
  TickManager.syncTimestamp(MONDAY + 21 * DAY);
  const [newest] = saved().rewards;
  const before = diamonds();
  // The elements are evaluated from left to right, so the difference is measured after the reward
  // was taken. New rewards stand at the front of the list.
  expect([newest?.amount, newest && bank.takeBankReward(newest), diamonds() - before]).toEqual([4, true, 4]);
  expect([newest && bank.takeBankReward(newest), diamonds() - before]).toEqual([false, 4]);
  // Loops over a copy, so that taking a reward cannot disturb the iteration.
  for (const reward of [...saved().rewards]) bank.takeBankReward(reward);
  expect([diamonds() - before, bank.isAvailable()]).toEqual([10, false]);
});

test('starts once a week for thirty days, and loses or doubles no diamond', async () => {
  let joined = 0;
  let paid = 0;
  const before = diamonds();
  for (let hour = 0; hour < 30 * 24; hour++) {
    // Must be read before the clock moves, because a new week changes it.
    const since = saved().joinTime;
    goTo(MONDAY + hour * HOUR);
    if (saved().joinTime !== since) joined++;
    save(1, 30);
    const { value = 0, configData } = saved();
    if (bank.canShow() && value >= (configData?.limitScore ?? 0)) {
      bank.onBankBuy([bought(value)]);
      paid += value;
    }
    // Claims the oldest reward once a day, even if a new week has begun.
    const [oldest] = saved().rewards.slice(-1);
    if (oldest && hour % 24 === 0) bank.takeBankReward(oldest);
  }
  for (const reward of [...saved().rewards]) bank.takeBankReward(reward);
  // Thirty days from a Monday contain the Mondays of days 0, 7, 14, 21 and 28, hence five starts.
  expect([joined, diamonds() - before]).toEqual([5, paid]);
  expect(paid).toBeGreaterThan(0);
});

test.each([
  [0, 0],
  [40, 0.25],
  [80, 0.5],
  [120, 0.75],
  [160, 1],
])('shows %i diamonds as a progress of %f if the pig can be bought at 80 and is full at 160', (value, progress) => {
  goTo(MONDAY + DAY);
  // For example, 120 lies halfway between 80 and 160: 0.5 + 0.5 * 40 / 80 = 0.75.
  expect(progressOf({ ...saved(), value })).toBe(progress);
});
