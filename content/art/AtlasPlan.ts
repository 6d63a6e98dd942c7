import type { Picture } from './pictures';

/** Which pictures lie on an atlas, and under which names the game asks for them. */
export interface AtlasPlan {
  /** The atlas whose pages hold the pictures; the plan's own path when missing. */
  readonly on?: string;
  readonly frames: { readonly [name: string]: Picture };
  /** Frames that the first room does without; their page comes as soon as the player can act. */
  readonly soon?: { readonly [name: string]: Picture };
  /** Frames for single screens; they lie on pages of their own, for which the start of the game does not wait. */
  readonly rare?: { readonly [name: string]: Picture };
}
