/*
 * Describes the event to the activity kit: its type, its stored record and a condition about paid
 * but undelivered signs.
 */
import { eventFeature } from '#activity/kit/eventFeature';
import { hasPaidButUndelivered } from '#common/rewards/rewardHandlers';
import { EnActivityType, EnRewardType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_YEAR_EVE],
  record: (save) => save.stored('yearsEveData'),
  until: () => hasPaidButUndelivered(EnRewardType.REWARD_TYPE_ZODIAC),
});
