import type { Point } from '#engine/math';
import type { EventName } from '#framework/constants/GameEnum';

/** The new amount of an event's own resource, such as shells. */
export interface CountChange {
  /** True if views can animate the gain, starting at `worldPoint`. */
  readonly isShowAnimation: boolean;
  readonly worldPoint?: Point | undefined;
  readonly value: number;
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_SHELL_VALUE]: CountChange;
    [EventName.UP_STUFF_VALUE]: CountChange;
  }
}
