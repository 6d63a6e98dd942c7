import type { Picture } from '#content/art/pictures';

/** Puzzles by room id. Puzzle 1 of a room comes first. */
export const troubles: { readonly [room: string]: readonly object[] };
/** Pictures of the helpers and of the frame around a puzzle, by the path of their atlas. */
export const answers: { readonly [atlas: string]: { readonly [frame: string]: Picture } };
