import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

/** This code is loaded for the workshop and for the chef event, which both have timed rounds. */
export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_WORKSHOP, EnActivityType.ACTIVITY_TYPE_CHEF],
});
