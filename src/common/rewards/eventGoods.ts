import type { ResourceType } from '#framework/ResourceDefine';
import { type EnActivityType, EnRewardType, type RewardItem } from '#schema/pb';
import rows from '../../../content/eventGoods.json';
import { createReward } from './bundles';
import { resTypeToRewardType } from './rewardKinds';

export interface EventGoods {
  readonly resource: ResourceType;
  readonly event: EnActivityType;
  /** In energy. */
  readonly worth: number;
  /** They are of use as long as the event shows, not only while it is played. */
  readonly untilShow?: boolean;
}

const goods = new Map(
  Object.entries(rows).map(([id, row]): [number, EventGoods] => [Number(id), { resource: Number(id), ...row }]),
);
const byReward = new Map([...goods.values()].map((row) => [resTypeToRewardType(row.resource), row]));

/** A tool or ticket that only one live event takes. Game and server know them by the same rows. */
export const eventGoodsOf = (type: EnRewardType): EventGoods | undefined => byReward.get(type);

/** So many of such a thing are worth this energy. */
export const energyWorthOf = (resource: ResourceType, count: number): number =>
  Math.ceil(count * (goods.get(resource)?.worth ?? 0));

/** Such a thing without its event; all other rewards stay as they are. */
export function convertToEnergy(reward: RewardItem): RewardItem {
  const row = eventGoodsOf(reward.type);
  return row ? createReward(EnRewardType.REWARD_TYPE_POWER, '', energyWorthOf(row.resource, reward.amount)) : reward;
}
