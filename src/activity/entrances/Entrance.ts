import type { RedDotType } from '#common/redDots/RedDotType';
import type { ClientActivityType, ClientButtonType } from '#framework/GameEnum';
import type { ButtonSpineInfo } from './ButtonDefine';

/** What a feature says of its entrance; its place and looks stand in columns.ts and looks.ts. */
export interface Entrance {
  canShow(): boolean;
  /** Opens the feature, or tells why not. True when all is said: the offer to be reminded of the event is left out. */
  onClick(): unknown;
  readonly redDot?: RedDotType;
  /** Seconds; without it an event's entrance counts down to the end of the first run of its type. */
  countDown?(): number;
  /** The time is up, and something can still be done. */
  isOver?(): boolean;
  /** A frame of the entrances' atlas in place of the usual one. */
  icon?(): string;
  /** The same for the picture of its name. */
  title?(): string;
  /** What of the figure changes with play; without a file the flat picture shows. */
  figure?(): Partial<ButtonSpineInfo>;
  readonly pulses?: boolean;
}

const entrances = new Map<number, Entrance>();

/** A feature brings its entrance when it loads; whoever changes what `canShow` says dispatches `update_buttons`. */
export const registerEntrance = (type: ClientActivityType | ClientButtonType, entrance: Entrance): void => {
  entrances.set(type, entrance);
};

export const entranceTypes = (): readonly number[] => [...entrances.keys()];

export const entranceOf = (type: number): Entrance | undefined => entrances.get(type);
