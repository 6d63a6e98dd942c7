import type { Point } from '#engine/math';
import type { EventName } from '#framework/GameEnum';

/** What an event is played with has become more or less. */
export interface CountChange {
  /** One was earned on the board, there. */
  readonly isShowAnimation: boolean;
  readonly worldPoint?: Point | undefined;
  readonly value: number;
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_SHELL_VALUE]: CountChange;
    [EventName.UP_STUFF_VALUE]: CountChange;
  }
}
