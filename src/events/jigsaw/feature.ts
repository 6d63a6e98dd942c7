import { eventFeature } from '#activity/kit/eventFeature';
import { hasPaidButUndelivered } from '#common/rewards/rewardHandlers';
import { openedLinks } from '#platform/openedLinks';
import { EnActivityType, EnRewardType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_JIGSAW],
  record: (save) => save.activityData.stored('jigsawData'),
  until: () =>
    hasPaidButUndelivered(EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE) ||
    // After the event, a player who opens the link of a piece needs a message.
    openedLinks.gifts('jigsaw').length > 0,
});
