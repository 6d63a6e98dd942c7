import type { Picture } from './pictures';

/** The pictures of an atlas, by the frame names that the game uses. */
export interface AtlasPlan {
  /** Path of the atlas whose texture pages contain the pictures. The atlas itself by default. */
  readonly on?: string;
  readonly frames: { readonly [name: string]: Picture };
  /** Frames that the first room does not need. They have texture pages of their own. */
  readonly soon?: { readonly [name: string]: Picture };
  /** Frames that only a few screens need. They have texture pages of their own. */
  readonly rare?: { readonly [name: string]: Picture };
}
