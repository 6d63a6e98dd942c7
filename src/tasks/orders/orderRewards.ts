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
import { callOrderShare, orderShareOf } from '../payout/orderShares';
import { TaskRewardType as Type } from '../TaskInterface';
import type { TaskReward, TaskRow } from './BaseTask';

/** Rewards of live events that `standardRewards` adds to orders, in the sequence in which they are shown. */
const EVENT_REWARDS = [
  Type.WorkshopPassValue,
  Type.ChefPassValue,
  Type.ChristmasValue,
  Type.RosePassItem,
  Type.LoverValue,
];

/** Tables for which `standardRewards` is used. */
const STANDARD_TABLES = [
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
/** Tables of orders that also give points for the golden pig event, as their last reward. */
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

/** Returns the rewards of an order. Uses `custom` for tables that are not in `STANDARD_TABLES`. */
export function rewardsOfRow(row: TaskRow, custom: () => readonly TaskReward[]): TaskReward[] {
  return [
    ...(isOf(row, STANDARD_TABLES) ? standardRewards(row) : custom()),
    ...(isOf(row, PIG_TABLES) ? [eventShare(Type.GoldenPigValue, row)] : []),
  ];
}

function standardRewards(row: TaskRow): TaskReward[] {
  const stars = row.rewardMagicnum;
  return [
    ...row.rewardItems.map((goodId) => reward(Type.RewardGood, 1, goodId)),
    ...EVENT_REWARDS.map((type) => eventShare(type, row)),
    ...(stars ? [reward(Type.RewardStar, stars)] : []),
  ];
}

function eventShare(type: Type, row: TaskRow): TaskReward {
  const { rewardMagicnum: stars, taskType } = row;
  const order = { stars, taskType, isForCards: isOf(row, CARD_TABLES) };
  return reward(type, callOrderShare(type, ({ amount }) => amount?.(order)) ?? 0, orderShareOf(type)?.goodId);
}

const reward = (type: Type, count: number, goodId?: string): TaskReward => ({ type, goodId, count });
