import type { Picture } from '#content/art/pictures';

/** The pictures of a room's riddles, by the path of their atlas. */
export const answers: { readonly [atlas: string]: { readonly [frame: string]: Picture } };
