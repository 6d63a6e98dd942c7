/** Number of firecrackers on a full chain. */
export const BANGERS_PER_WHIP = 16;
