import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { EnActivityType } from '#schema/pb';

/** Stores whether the help window was shown. It opens automatically once in each event run. */
export const whipRulesSeen = new SeenInRun('banger_whip_first_open', EnActivityType.ACTIVITY_TYPE_YEAR_EVE);
