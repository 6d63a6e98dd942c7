/**
 * Lengths of time in seconds, the unit of the league's clock.
 */
export const DAY = 86_400;
export const WEEK = 7 * DAY;
