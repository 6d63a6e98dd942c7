import { SeenInRun } from '#activity/kit/SeenInRun';
import { EnActivityType } from '#schema/pb';

/** The rules of the pass open by themselves once in each season. */
export const passRulesSeen = new SeenInRun('card_activtiy', EnActivityType.ACTIVITY_TYPE_MATCH_CARD);
