/**
 * Seconds for the animation of points to the pass: the movement of each icon, and the delay before the next icon
 * starts.
 */
export const POINTS_TIMING = { bezerTime: 0.8, everyDelay: 0.12 } as const;
