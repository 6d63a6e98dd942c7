import { Moment } from '#framework/Moment';

/**
 * Sent when the game must end and the runtime cannot close it. The connection is closed, and the player can restart the
 * game.
 */
export const gameLeft = new Moment();
