import { Moment } from '#framework/hooks/Moment';

/**
 * Emitted when the counters at the top of the screen are created. Features can then handle the link that opened the
 * game.
 */
export const countersShown = new Moment();
