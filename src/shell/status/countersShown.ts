import { Moment } from '#framework/Moment';

/**
 * Emitted when the counters appear for the first time. The game is then ready, for example to handle a link that has
 * opened it.
 */
export const countersShown = new Moment();
