import { Moment } from '#framework/Moment';

/** Sent when the game should end on a web page, which cannot close itself. */
export const gameLeft = new Moment();
