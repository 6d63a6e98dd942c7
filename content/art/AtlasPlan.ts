import type { Picture } from './pictures';

/** The pictures of an atlas, by the frame names that the game uses. */
export interface AtlasPlan {
  /**
   * Path of another atlas whose texture pages contain the pictures. By default, the atlas has its own texture pages.
   */
  readonly on?: string;
  readonly frames: { readonly [name: string]: Picture };
  /** Frames that are needed soon after the start, but not at once. They have texture pages of their own. */
  readonly soon?: { readonly [name: string]: Picture };
  /**
   * Frames that are needed rarely, or only later. They are on separate texture pages, unless `frames` has the same
   * picture.
   */
  readonly rare?: { readonly [name: string]: Picture };
}
