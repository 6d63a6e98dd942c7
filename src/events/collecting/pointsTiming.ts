/**
 * Durations in seconds for the points that move to the pass: one point's movement, and the delay between two points.
 */
export const POINTS_TIMING = { bezerTime: 0.8, everyDelay: 0.12 } as const;
