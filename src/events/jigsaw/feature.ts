import { eventFeature } from '#activity/kit/eventFeature';
import { hasPaidButUndelivered } from '#common/rewards/rewardHandlers';
import { EnActivityType, EnRewardType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_JIGSAW],
  record: (save) => save.activityData.stored('jigsawData'),
  until: () => hasPaidButUndelivered(EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE),
});
