import { Moment } from '#framework/hooks/Moment';

/** Sent to stop the game on a web page, because the page cannot close itself. */
export const gameLeft = new Moment();
