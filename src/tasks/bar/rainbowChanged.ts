import type { EventName } from '#framework/GameEnum';
import { Moment } from '#framework/Moment';
import type { TaskView } from './TaskView';

/** The sky race has a rainbow now, or none any more: it rises over the bar of the board in front. */
export const rainbowChanged = new Moment<[bar: TaskView]>();

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.SKY_RAINBOW_STATUS_CHANGE]: undefined;
  }
}
