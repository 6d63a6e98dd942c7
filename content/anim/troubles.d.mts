import type { Picture } from '#content/art/pictures';

/** Puzzles by room id. Puzzle 1 of a room comes first. */
export const troubles: { readonly [room: string]: readonly object[] };
/**
 * Pictures for the puzzles, by the path of their atlas: the objects that the player can choose, and the frame around a
 * puzzle.
 */
export const answers: { readonly [atlas: string]: { readonly [frame: string]: Picture } };
