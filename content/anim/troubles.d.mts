import type { Picture } from '#content/art/pictures';

/** Puzzles by room id, in the order in which they are solved. */
export const troubles: { readonly [room: string]: readonly object[] };
/** Pictures of the helpers and of the frame around a puzzle, by the path of their atlas. */
export const answers: { readonly [atlas: string]: { readonly [frame: string]: Picture } };
