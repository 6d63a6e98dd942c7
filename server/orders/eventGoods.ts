import { convertToEnergy, eventGoodsOf } from '#common/rewards/eventGoods';
import type { RewardItem } from '#schema/pb';
import type { World } from '../World';

/**
 * Rewards as they are of use now. Tools and tickets of a live event are so while it is played, and its next run begins
 * without them: what was paid in its last minute and arrives later has become energy of the same worth.
 */
export function ofUseNow(rewards: readonly RewardItem[], { events, clock }: World): readonly RewardItem[] {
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
