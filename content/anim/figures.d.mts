import type { Picture } from '#content/art/pictures';
import type { Piece } from '#content/art/roomIcons';

/** What a recipe gives: parts back to front, animations made of moves, and what follows what. */
export interface Figure {
  readonly chains?: readonly string[];
  readonly animations: { readonly [name: string]: readonly unknown[] };
  readonly paper?: string;
  readonly view?: readonly number[];
  readonly skin?: string;
  readonly hero?: string;
}

export const figures: { readonly [path: string]: () => Figure };
export const pictures: { readonly [path: string]: Picture };
export const scenes: readonly { readonly walls?: string; readonly figures: readonly (readonly unknown[])[] }[];
export const furniture: {
  readonly [atlas: string]: { readonly [object: string]: { readonly levels: readonly (readonly Piece[])[] } };
};
