/** Bangers of a whole whip. */
export const WHIP = 16;
