import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_CHEF],
  record: (save) => save.stored('chefData'),
  // Needed after the event, until the player has claimed the stars for the power that was left.
  until: (save) => save.resData.notes.kitchenEnergy > 0,
});
