import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

/** What workshop and chef have in common: orders against the clock. */
export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_WORKSHOP, EnActivityType.ACTIVITY_TYPE_CHEF],
});
