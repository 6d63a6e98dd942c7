import { rewardOf } from '#common/rewards/bundles';
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { EnRewardType, type RewardItem } from '#schema/pb';
import rows from '../../content/eventGoods.json';
import type { World } from '../World';

interface EventGoods {
  readonly event: number;
  readonly worth: number;
  /** They are of use as long as the event shows, not only while it is played. */
  readonly untilShow?: boolean;
}

const goods = new Map<number, EventGoods>(Object.entries(rows).map(([resource, row]) => [Number(resource), row]));

/**
 * Rewards as they are of use now. Tools and tickets of a live event are so while it is played, and its next run begins
 * without them: what was paid in its last minute and arrives later has become energy of the same worth.
 */
export function ofUseNow(rewards: readonly RewardItem[], { events, clock }: World): readonly RewardItem[] {
  const now = clock.now();
  const isOfUse = ({ event, untilShow }: EventGoods) =>
    events.some(
      ({ type, startTime, endTime, endShowTime }) =>
        type === event && startTime <= now && now < (untilShow ? endShowTime : endTime),
    );
  const used = rewards.map((reward) => {
    const row = goods.get(resourceOfReward(reward.type) ?? -1);
    if (!row || isOfUse(row)) return reward;
    return rewardOf(EnRewardType.REWARD_TYPE_POWER, '', Math.ceil(reward.amount * row.worth));
  });
  return used.some((reward, i) => reward !== rewards[i]) ? used : rewards;
}
