import { SeenInRun } from '#activity/kit/SeenInRun';
import { EnActivityType } from '#schema/pb';

/** They open by themselves with the first whip of a run. */
export const whipRulesSeen = new SeenInRun('banger_whip_first_open', EnActivityType.ACTIVITY_TYPE_YEAR_EVE);
