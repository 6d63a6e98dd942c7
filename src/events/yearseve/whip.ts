/** Number of firecrackers on a full string. */
export const BANGERS_PER_WHIP = 16;
