import type { EventName } from '#framework/GameEnum';
import type { UpResModel } from '#shell/status/UpResModel';

/** How earned points look on their way. */
export interface GainLook {
  /** Icons on wings; balloons are only heard to be some. */
  readonly prefabName?: 'bf_animation' | 'balloon';
  /** A picture of their own, from the template of the cell or the common atlas. */
  readonly frame?: string;
  /** Butterflies of many colours, a caught balloon. */
  readonly special?: boolean;
  /** Along a curve. */
  readonly arc?: boolean;
  /** Seconds that each icon takes, and from one to the next. */
  readonly bezerTime?: number;
  readonly everyDelay?: number;
}

/** Points that somebody has earned for a pass; they lie in its record already. */
export interface Gain extends UpResModel {
  readonly passCardId?: string | undefined;
  readonly frame?: string | undefined;
  readonly isNotShowAnimation: false;
}

/** The points of a pass may have changed: nothing flies. */
export interface QuietChange {
  readonly passCardId: string;
  readonly isNotShowAnimation: true;
}

export type PassNews = Gain | QuietChange;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_PASSCARD_RES]: PassNews | undefined;
  }
}
