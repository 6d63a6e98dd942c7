/*
 * Ties the candy activity type to its saved match data, `candyMatchData`.
 */
import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_CANDY],
  record: (save) => save.activityData.stored('candyMatchData'),
});
