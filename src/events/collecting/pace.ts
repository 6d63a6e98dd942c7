/** Of the points on their way to the pass, in seconds: slower than coins, one by one. */
export const POINTS_TIMING = { bezerTime: 0.8, everyDelay: 0.12 } as const;
