import { SeenInRun } from '#activity/kit/SeenInRun';
import { EnActivityType } from '#schema/pb';

const EVENT = EnActivityType.ACTIVITY_TYPE_CANDY;

/**
 * Remembers that the player has seen the invitation at the start of the event. Only these players are shown the last
 * page.
 */
export const invitation = new SeenInRun('candy_join_activity', EVENT);
export const farewell = new SeenInRun('candy_activity_over', EVENT);
