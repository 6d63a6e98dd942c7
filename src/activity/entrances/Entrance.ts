import type { RedDotType } from '#common/redDots/RedDotType';
import type { ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import type { ButtonSpineInfo } from './ButtonDefine';

/**
 * What a feature defines for its entrance. The position is defined in `columns.ts`, the skeleton and the background in
 * `looks.ts`.
 */
export interface Entrance {
  canShow(): boolean;
  /**
   * Called when the player taps the entrance. Afterwards, the game can offer a reminder of the event. Return true to
   * prevent this.
   */
  onClick(): unknown;
  readonly redDot?: RedDotType;
  /**
   * Remaining seconds that the entrance shows. By default, an entrance with an event type counts down to the event's
   * start or end.
   */
  countDown?(): number;
  /** True to show that the feature is over, instead of the remaining time. Ignored for entrances with an event type. */
  isOver?(): boolean;
  /** Name of a picture in the entrances' atlas that replaces the default picture. */
  icon?(): string;
  /** Name of the title picture, which replaces the default one. Used only for entrances with an event type. */
  title?(): string;
  /**
   * Returns values that replace those of the entrance in `ButtonSpineInfoMap`. If `fileName` is missing in both, the
   * entrance shows its flat picture instead of a skeleton.
   */
  figure?(): Partial<ButtonSpineInfo>;
  readonly pulses?: boolean;
}

const entrances = new Map<number, Entrance>();

/** Registers the entrance of a feature. Dispatch `EventName.UPDATE_BUTTONS` when the result of `canShow` changes. */
export const registerEntrance = (type: ClientActivityType | ClientButtonType, entrance: Entrance): void => {
  entrances.set(type, entrance);
};

export const entranceTypes = (): readonly number[] => [...entrances.keys()];

export const entranceOf = (type: number): Entrance | undefined => entrances.get(type);
