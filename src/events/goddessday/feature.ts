/*
 * Connects the activity type to its record in the save.
 */
import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_GODDESS_DAY],
  record: (save) => save.stored('goddessDayData'),
});
