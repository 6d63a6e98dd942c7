import { SeenInRun } from '#activity/kit/SeenInRun';
import { EnActivityType } from '#schema/pb';

/** Remembers whether the help window of the season's pass has opened in this season. It opens automatically once. */
export const passRulesSeen = new SeenInRun('card_activtiy', EnActivityType.ACTIVITY_TYPE_MATCH_CARD);
