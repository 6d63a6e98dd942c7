/*
 * Checks the reward list and the progress of single orders, and the layout of order slots, without
 * a stage or a player. Orders are built straight from table rows in which only the fields under
 * test are set.
 */
import { expect, test } from 'vitest';
import { ChiefCardBoxTaskModel, LimitCardBoxTaskModel, MainTaskModel, SmartTaskModel } from '#config/generated/models';
import { bandWidth, slotCenters } from './cells/cellSize';
import { BaseTask, type TaskRow } from './orders/BaseTask';
import { registerOrderShare } from './payout/orderShares';
import { TaskRewardType as Reward } from './TaskInterface';

const row = <R extends TaskRow>(Row: new () => R, fields: Partial<R>): R => Object.assign(new Row(), fields);
const EVENTS = [
  Reward.GoldenPigValue,
  Reward.LoverValue,
  Reward.RosePassItem,
  Reward.ChristmasValue,
  Reward.ChefPassValue,
  Reward.WorkshopPassValue,
];
/**
 * Reads the enum backwards, from value to name, so that failures show readable reward types.
 */
const rewards = (order: BaseTask) => order.rewardItems.map(({ type, count }) => [Reward[type], count]);

test('gives items, points for each event in a fixed sequence, and stars if there are any', () => {
  // GoldenPigValue is left out, because it comes after the stars.
  const shares = (points: number) =>
    ['WorkshopPassValue', 'ChefPassValue', 'ChristmasValue', 'RosePassItem', 'LoverValue'].map((type) => [
      type,
      points,
    ]);
  const gifts = new BaseTask(row(MainTaskModel, { rewardItems: ['10001', '10002'] }));
  // Each item has its own entry, the event shares are 0 while nothing is registered, and there is
  // no entry for zero stars.
  expect(rewards(gifts)).toEqual([['RewardGood', 1], ['RewardGood', 1], ...shares(0), ['GoldenPigValue', 0]]);
  const stars = new BaseTask(row(SmartTaskModel, { rewardMagicnum: 25 }));
  expect(rewards(stars)).toEqual([...shares(0), ['RewardStar', 25], ['GoldenPigValue', 0]]);
  // Events can register their rewards after the order was created.
  for (const type of EVENTS) registerOrderShare({ type, amount: ({ stars: worth }) => 2 * worth, giveShare: () => {} });
  // The same order now pays 2 * 25 = 50 per event, so amounts must be worked out when the list is
  // read, not when the order is created.
  expect(rewards(stars)).toEqual([...shares(50), ['RewardStar', 25], ['GoldenPigValue', 50]]);
  const pays = (order: BaseTask) => order.rewardItems.some(({ type }) => type === Reward.GoldenPigValue);
  expect(pays(new BaseTask(row(ChiefCardBoxTaskModel, {})))).toBe(false);
  expect(pays(new BaseTask(row(LimitCardBoxTaskModel, {})))).toBe(true);
});

test('counts each needed item for the progress, and needs no items while it is locked', () => {
  const twins = new BaseTask(row(MainTaskModel, { id: '10001', taskType: 1, taskItems: ['10001', '10001'] }));
  const [first] = twins.taskItems;
  if (first) first.isComplete = true;
  // One of two identical items is complete, so the progress is 1 / 2. Counting distinct ids would
  // give 1.
  expect([twins.markStr, twins.getTaskProgress(), twins.checkTaskComplete()]).toEqual(['1_10001', 0.5, false]);
  // An order without items reports 0, not the NaN of 0 / 0.
  expect(new BaseTask(row(MainTaskModel, { taskItems: [] })).getTaskProgress()).toBe(0);
  class Closed extends BaseTask {
    override canTake(): boolean {
      return false;
    }
  }
  // The item is in the order's list, so only canTake can make the answer false.
  expect(new Closed(row(MainTaskModel, { taskItems: ['10001'] })).isTaskNeedItem('10001')).toBe(false);
});

test('spreads the slots evenly', () => {
  // Three slots of 80 leave 60 of 300, which is four gaps of 15. Neighbouring centres are
  // therefore 80 + 15 = 95 apart, measured from the middle.
  expect(slotCenters(3, 300, 80)).toEqual([-95, 0, 95]);
  expect(slotCenters(2, bandWidth(2))).toEqual([-35, 35]);
});
