/** All choices of a room's riddles together cost so much. */
const PRICE = 40;

/** Given at each start before riddles; who comes back without having used them gets no more. */
export const starsForRiddles = (stars: number): number => (stars < PRICE ? PRICE : 0);
