import { Moment } from '#framework/Moment';

/** The row of counters is there for the first time, and with it the game: what has come by a link can be looked at. */
export const countersShown = new Moment();
