import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { EnActivityType } from '#schema/pb';

/** Remembers whether the player has seen the help window of the season's pass in this season. */
export const passRulesSeen = new SeenInRun('card_activtiy', EnActivityType.ACTIVITY_TYPE_MATCH_CARD);
