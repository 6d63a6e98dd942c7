import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_CHEF],
  record: (save) => save.stored('chefData'),
  // Stars for power that was left.
  until: (save) => (save.stored('chefData')?.powerLeft ?? 0) > 0,
});
