import { expect, test } from 'vitest';
import {
  ChiefCardBoxTaskModel,
  LimitCardBoxTaskModel,
  MainTaskModel,
  PackModel,
  SmartTaskModel,
} from '#config/generated/models';
import { fillTable } from '#data/testTables';
import { BaseController } from '#framework/BaseController';
import { registerClass } from '#framework/registry';
import { Stage } from '#hosts/headless/Stage';
import { bandWidth, slotCenters } from './cells/cellSize';
import { BaseTask, type TaskRow } from './orders/BaseTask';
import { TaskRewardType as Reward } from './TaskInterface';

const row = <R extends TaskRow>(Row: new () => R, fields: Partial<R>): R => Object.assign(new Row(), fields);
const rewards = (order: BaseTask) => order.rewardItems.map(({ type, count }) => [Reward[type], count]);

@registerClass('GoldenPigController')
class Pig extends BaseController {
  getRewardBeanCount = (stars: number) => 2 * stars;
}

test('an order pays its things, a share for each event, and stars when there are any', () => {
  fillTable(PackModel, []);
  const shares = (workshop: number, chef: number, christmas: number) => [
    ['WorkshopPassValue', workshop],
    ['ChefPassValue', chef],
    ['ChristmasValue', christmas],
    ['RosePassItem', 1],
    ['LoverValue', 0],
  ];
  const gifts = new BaseTask(row(MainTaskModel, { rewardItems: ['10001', '10002'] }));
  expect(rewards(gifts)).toEqual([['RewardGood', 1], ['RewardGood', 1], ...shares(0, 0, 0), ['GoldenPigValue', 0]]);
  const stars = new BaseTask(row(SmartTaskModel, { rewardMagicnum: 25 }));
  expect(rewards(stars)).toEqual([...shares(2, 3, 2), ['RewardStar', 25], ['GoldenPigValue', 0]]);
  const pays = (order: BaseTask) => order.rewardItems.some(({ type }) => type === Reward.GoldenPigValue);
  expect(pays(new BaseTask(row(ChiefCardBoxTaskModel, {})))).toBe(false);
  expect(pays(new BaseTask(row(LimitCardBoxTaskModel, {})))).toBe(true);
});

test('an event that begins later has its share of orders that are there already', () => {
  const stage = new Stage();
  const order = new BaseTask(row(MainTaskModel, { rewardMagicnum: 10 }));
  const beans = () => order.rewardItems.find(({ type }) => type === Reward.GoldenPigValue)?.count;
  expect(beans()).toBe(0);
  stage.controller(Pig);
  expect(beans()).toBe(20);
});

test('progress counts each wanted thing; an order that cannot be taken wants nothing', () => {
  const twins = new BaseTask(row(MainTaskModel, { id: '10001', taskType: 1, taskItems: ['10001', '10001'] }));
  const [first] = twins.taskItems;
  if (first) first.isComplete = true;
  expect([twins.markStr, twins.getTaskProgress(), twins.checkTaskComplete()]).toEqual(['1_10001', 0.5, false]);
  expect(new BaseTask(row(MainTaskModel, { taskItems: [] })).getTaskProgress()).toBe(0);
  class Closed extends BaseTask {
    override canTake(): boolean {
      return false;
    }
  }
  expect(new Closed(row(MainTaskModel, { taskItems: ['10001'] })).isTaskNeedItem('10001')).toBe(false);
});

test('wanted things stand evenly on their band', () => {
  expect(slotCenters(3, 300, 80)).toEqual([-95, 0, 95]);
  expect(slotCenters(2, bandWidth(2))).toEqual([-35, 35]);
});
