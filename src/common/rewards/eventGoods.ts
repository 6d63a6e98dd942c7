import type { EnActivityType } from '#schema/pb';
import { EnRewardType, type RewardItem } from '#schema/pb';
import rows from '../../../content/eventGoods.json';
import { rewardOf } from './bundles';
import { resTypeToRewardType } from './rewardKinds';

interface EventGoods {
  readonly event: EnActivityType;
  /** In energy. */
  readonly worth: number;
  /** They are of use as long as the event shows, not only while it is played. */
  readonly untilShow?: boolean;
}

const goods = new Map<EnRewardType | undefined, EventGoods>(
  Object.entries(rows).map(([resource, row]) => [resTypeToRewardType(Number(resource)), row]),
);

/** A tool or ticket that only one live event takes. Game and server know them by the same rows. */
export const eventGoodsOf = (type: EnRewardType): EventGoods | undefined => goods.get(type);

/** Such a thing without its event; all other rewards stay as they are. */
export function asEnergy(reward: RewardItem): RewardItem {
  const row = eventGoodsOf(reward.type);
  return row ? rewardOf(EnRewardType.REWARD_TYPE_POWER, '', Math.ceil(reward.amount * row.worth)) : reward;
}
