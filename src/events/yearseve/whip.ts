/** Bangers of a whole whip. */
export const BANGERS_PER_WHIP = 16;
