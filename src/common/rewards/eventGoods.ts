import type { ResourceType } from '#framework/constants/ResourceDefine';
import { type EnActivityType, EnRewardType, type RewardItem } from '#schema/pb';
import rows from '../../../content/eventGoods.json';
import { createReward } from './bundles';
import { resTypeToRewardType } from './rewardKinds';

export interface EventGoods {
  readonly resource: ResourceType;
  readonly event: EnActivityType;
  /** Energy that the player gets instead of one piece, for example when the event is over. */
  readonly worth: number;
  /**
   * True if the goods can be used until the event disappears. Otherwise, they can be used only until play in the event
   * ends.
   */
  readonly untilShow?: boolean;
}

const goods = new Map(
  Object.entries(rows).map(([id, row]): [number, EventGoods] => [Number(id), { resource: Number(id), ...row }]),
);
const byReward = new Map([...goods.values()].map((row) => [resTypeToRewardType(row.resource), row]));

/** Returns the data from content/eventGoods.json for this reward, or undefined if there is none. */
export const eventGoodsOf = (type: EnRewardType): EventGoods | undefined => byReward.get(type);

/** Returns the energy that replaces event goods. 0 for other resources. */
export const energyWorthOf = (resource: ResourceType, count: number): number =>
  Math.ceil(count * (goods.get(resource)?.worth ?? 0));

/** Returns energy instead of event goods. Returns other rewards unchanged. */
export function convertToEnergy(reward: RewardItem): RewardItem {
  const row = eventGoodsOf(reward.type);
  return row ? createReward(EnRewardType.REWARD_TYPE_POWER, '', energyWorthOf(row.resource, reward.amount)) : reward;
}
