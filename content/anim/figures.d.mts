import type { Picture } from '#content/art/pictures';
import type { Piece } from '#content/art/roomIcons';
import type { Recipe } from './skeleton';

/** A figure: its recipe, and settings for its checks and preview pictures. */
export interface Figure extends Recipe {
  readonly chains?: readonly string[];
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
