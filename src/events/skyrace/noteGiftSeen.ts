import { SeenInRun } from '#activity/kit/SeenInRun';
import { EnActivityType } from '#schema/pb';

/** The pack behind the button of the notebook. */
export const noteGiftSeen = new SeenInRun('click_meteor_gift', EnActivityType.ACTIVITY_TYPE_SKY);
