import { convertToEnergy, eventGoodsOf } from '#common/rewards/eventGoods';
import type { RewardItem } from '#schema/pb';
import type { World } from '../World';

/**
 * If the player cannot use event goods now, replaces them with energy of the same value.
 * Tools and tickets are useless after the event, and the next event run starts without them.
 */
export function usableRewards(rewards: readonly RewardItem[], { events, clock }: World): readonly RewardItem[] {
  const now = clock.now();
  const isOfUse = ({ type }: RewardItem) => {
    const row = eventGoodsOf(type);
    if (!row) return true;
    return events.some(
      (run) => run.type === row.event && run.startTime <= now && now < (row.untilShow ? run.endShowTime : run.endTime),
    );
  };
  return rewards.every(isOfUse)
    ? rewards
    : rewards.map((reward) => (isOfUse(reward) ? reward : convertToEnergy(reward)));
}
