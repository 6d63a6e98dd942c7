/*
 * Ties the activity type of the event to its `fansWarData` record in the save.
 */
import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_ONE_ON_ONE_FANS],
  record: (save) => save.stored('fansWarData'),
});
