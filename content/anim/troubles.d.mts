import type { Picture } from '#content/art/pictures';

/** Puzzles by room id, in the order in which they are solved. */
export const troubles: { readonly [room: string]: readonly object[] };
/** Pictures of the helpers to choose from, by the path of their atlas. */
export const answers: { readonly [atlas: string]: { readonly [frame: string]: Picture } };
