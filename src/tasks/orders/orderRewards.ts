import {
  ChefSmartTaskModel,
  ChefTaskModel,
  ChiefCardBoxTaskModel,
  LimitCardBoxTaskModel,
  LimitChiefCardBoxTaskModel,
  MainCardBoxTaskModel,
  MainTaskModel,
  SmartTaskModel,
  SummerSmartTaskModel,
  SummerTaskModel,
} from '#config/generated/models';
import { type PackName, packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { TaskRewardType as Type } from '../TaskInterface';
import type { TaskReward, TaskRow } from './BaseTask';

const STONE_OF_THE_MAIN_PASS = '10234';
const DEFAULT_RATE = 9;

/** Orders of these tables pay items, stars and a share for each live event. */
const STANDARD = [
  MainTaskModel,
  SmartTaskModel,
  ChefTaskModel,
  ChefSmartTaskModel,
  MainCardBoxTaskModel,
  ChiefCardBoxTaskModel,
  LimitCardBoxTaskModel,
  LimitChiefCardBoxTaskModel,
];
const CARD_TABLES = [MainCardBoxTaskModel, LimitCardBoxTaskModel, ChiefCardBoxTaskModel];
const PIG_TABLES = [
  MainTaskModel,
  SmartTaskModel,
  MainCardBoxTaskModel,
  LimitCardBoxTaskModel,
  SummerTaskModel,
  SummerSmartTaskModel,
];

type Table = abstract new () => object;
const isOf = (row: TaskRow, tables: readonly Table[]): boolean => tables.some((table) => row instanceof table);
const rate = (name: PackName): number => packNumber(name) || DEFAULT_RATE;

/** The rewards of a row by its table; `custom` gives those of tables whose orders have rewards of their own. */
export function rewardsOfRow(row: TaskRow, custom: () => readonly TaskReward[]): TaskReward[] {
  return [
    ...(isOf(row, STANDARD) ? standardRewards(row) : custom()),
    ...(isOf(row, PIG_TABLES) ? [goldenPigShare(row)] : []),
  ];
}

function standardRewards(row: TaskRow): TaskReward[] {
  const stars = row.rewardMagicnum;
  const forCards = isOf(row, CARD_TABLES);
  const lover = Entry.getController('ChapterActivityController');
  return [
    ...row.rewardItems.map((goodId) => reward(Type.RewardGood, 1, goodId)),
    reward(Type.WorkshopPassValue, Math.floor(stars / rate(forCards ? 'workshopCardShare' : 'workshopShare'))),
    reward(Type.ChefPassValue, Math.ceil(stars / rate('chefShare'))),
    reward(Type.ChristmasValue, Math.floor(stars / rate(forCards ? 'diceCardShare' : 'diceShare'))),
    reward(Type.RosePassItem, 1, STONE_OF_THE_MAIN_PASS),
    reward(Type.LoverValue, lover?.getRewardLoverCount(stars, row.taskType) ?? 0),
    ...(stars ? [reward(Type.RewardStar, stars)] : []),
  ];
}

function goldenPigShare(row: TaskRow): TaskReward {
  const pig = Entry.getController('GoldenPigController');
  return reward(Type.GoldenPigValue, pig?.getRewardBeanCount(row.rewardMagicnum, row.taskType) ?? 0);
}

const reward = (type: Type, count: number, goodId?: string): TaskReward => ({ type, goodId, count });
