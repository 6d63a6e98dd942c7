/** Of the points on their way to the pass, in seconds: slower than coins, one by one. */
export const PACE = { bezerTime: 0.8, everyDelay: 0.12 } as const;
