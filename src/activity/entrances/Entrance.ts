import type { RedDotType } from '#common/redDots/RedDotType';
import type { ClientActivityType, ClientButtonType } from '#framework/GameEnum';
import type { ButtonSpineInfo } from './ButtonDefine';

/** What a feature defines for its entrance. Its position is in `columns.ts`, its pictures are in `looks.ts`. */
export interface Entrance {
  canShow(): boolean;
  /** Opens the feature, or tells the player why it can't be opened. Return true to prevent the offer of a reminder. */
  onClick(): unknown;
  readonly redDot?: RedDotType;
  /** Seconds until the feature ends. By default, an event's entrance uses the first event run of its type. */
  countDown?(): number;
  /** True if the time is over, but the player can still do something. */
  isOver?(): boolean;
  /** Name of a picture in the entrances' atlas, which replaces the default one. */
  icon?(): string;
  /** Name of a title picture, which replaces the default one. */
  title?(): string;
  /** Changes parts of the skeleton's data during the game. Without a file name, the flat picture is shown. */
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
