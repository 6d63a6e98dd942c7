import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { EnActivityType } from '#schema/pb';

/** Stores whether the player has opened the pack from the notebook in this event run. */
export const noteGiftSeen = new SeenInRun('click_meteor_gift', EnActivityType.ACTIVITY_TYPE_SKY);
