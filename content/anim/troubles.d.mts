import type { Picture } from '#content/art/pictures';

/** By room: what is wrong there, in the order in which it is solved. */
export const troubles: { readonly [room: string]: readonly object[] };
/** The pictures of a room's riddles, by the path of their atlas. */
export const answers: { readonly [atlas: string]: { readonly [frame: string]: Picture } };
