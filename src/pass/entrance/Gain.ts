import type { EventName } from '#framework/constants/GameEnum';
import type { UpResModel } from '#shell/status/UpResModel';

/** Options for the animation of earned points. */
export interface GainLook {
  /** "bf_animation" shows butterflies instead of the icons. "balloon" only changes the sound. */
  readonly prefabName?: 'bf_animation' | 'balloon';
  /** Sprite frame of the points, from the cell's prefab or the atlas "common". */
  readonly frame?: string;
  /** True to show rainbow-colored butterflies. Has no effect on other animations. */
  readonly special?: boolean;
  /** True if the points move along a curve. */
  readonly arc?: boolean;
  /** Seconds in which an icon moves to the cell. */
  readonly bezerTime?: number;
  /** Seconds between the starts of two icons. */
  readonly everyDelay?: number;
}

/** Reports new points, with options for their animation. */
export interface Gain extends UpResModel {
  readonly passCardId?: string | undefined;
  readonly frame?: string | undefined;
  readonly isNotShowAnimation: false;
}

/** Reports that the points of a pass may have changed, and that no animation is needed. */
export interface ChangeWithoutAnimation {
  readonly passCardId: string;
  readonly isNotShowAnimation: true;
}

export type PointsChange = Gain | ChangeWithoutAnimation;

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_PASSCARD_RES]: PointsChange | undefined;
  }
}
