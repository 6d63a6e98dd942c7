import { Moment } from '#framework/Moment';

/** The game has to end where no runtime can end it: the connection closes, and the player may begin anew. */
export const gameLeft = new Moment();
