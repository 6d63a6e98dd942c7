/** Each ticket of a raffle wins with the probability 1 / `TICKETS_PER_WINNER`. */
export const TICKETS_PER_WINNER = 4;
