import { SeenInRun } from '#activity/kit/SeenInRun';
import { EnActivityType } from '#schema/pb';

const EVENT = EnActivityType.ACTIVITY_TYPE_CANDY;

/** Only who was invited looks back in the end. */
export const invitation = new SeenInRun('candy_join_activity', EVENT);
export const farewell = new SeenInRun('candy_activity_over', EVENT);
