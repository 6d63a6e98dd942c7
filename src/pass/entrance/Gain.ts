import type { UpResModel } from '#shell/status/UpResModel';

/** How earned points look on their way. */
export interface GainLook {
  /** Icons on wings. */
  readonly prefabName?: 'bf_animation';
  /** A picture of their own, from the template of the cell or the common atlas. */
  readonly frame?: string;
  /** Butterflies of many colours, a caught balloon. */
  readonly special?: boolean;
  /** Along a curve. */
  readonly arc?: boolean;
}

/** Points that somebody has earned for a pass; they lie in its record already. */
export interface Gain extends UpResModel {
  readonly passCardId?: string;
  readonly frame?: string | undefined;
}
