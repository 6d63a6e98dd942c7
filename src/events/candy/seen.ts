import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { EnActivityType } from '#schema/pb';

const EVENT = EnActivityType.ACTIVITY_TYPE_CANDY;

/**
 * Remembers whether the player has seen the event's invitation. If not, the window with the results is not shown after
 * the event.
 */
export const invitationSeen = new SeenInRun('candy_join_activity', EVENT);
export const endPageSeen = new SeenInRun('candy_activity_over', EVENT);
