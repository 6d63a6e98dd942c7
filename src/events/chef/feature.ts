import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_CHEF],
  record: (save) => save.stored('chefData'),
  // Stars for the power that was left can be claimed after the event.
  until: (save) => (save.stored('chefData')?.powerLeft ?? 0) > 0,
});
