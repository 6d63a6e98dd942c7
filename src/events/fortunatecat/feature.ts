import { eventFeature } from '#activity/kit/eventFeature';
import { hasPaidButUndelivered } from '#common/rewards/rewardHandlers';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType, EnRewardType } from '#schema/pb';

/** After the event, the code is needed while the cat is active, or until bought time is delivered. */
export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_FORTUNATE_CAT],
  until: ({ activityData }) =>
    Number(activityData.stored('fortunateCatData')?.rightOverTime ?? 0) >= TickManager.timestamp ||
    hasPaidButUndelivered(EnRewardType.REWARD_TYPE_FORTUNATE_CAT),
});
