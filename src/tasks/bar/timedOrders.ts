import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import type { TimedEvent } from './TimedEvent';

interface TimedOrders {
  readonly taskType: TaskType;
  event(): TimedEvent | undefined;
  /** Counts the time until the next run. */
  readonly waitCell: string;
  readonly entrance: string;
}

/** The events whose orders come in timed runs, by the board on which they do. */
const TIMED: Readonly<Partial<Record<BoardType, TimedOrders>>> = {
  [BoardType.MAIN]: {
    taskType: TaskType.WorkshopTask,
    event: () => Entry.getController('WorkshopController'),
    waitCell: 'WorkshopTaskWaitView',
    entrance: 'WorkshopEntrance',
  },
  [BoardType.CHEF]: {
    taskType: TaskType.ChefLimitedTask,
    event: () => Entry.getController('ChefController'),
    waitCell: 'ChefLimitedOrderTaskWait',
    entrance: 'ChefEntrance',
  },
};

/** Their bar shows one at a time, and its cell goes on with the next. */
export const TIMED_KINDS: readonly TaskType[] = [TaskType.WorkshopTask, TaskType.ChefLimitedTask];

export const timedOrdersOf = (board: BoardType): TimedOrders | undefined => TIMED[board];

export const timedEventOf = (board: BoardType): TimedEvent | undefined => TIMED[board]?.event();

/**
 * Whether the cell that opens the next run belongs on this board's bar: from the event's first run on, between two runs,
 * while there is time for another.
 */
export function waitsForRun(board: BoardType): boolean {
  const event = timedEventOf(board);
  return event?.hasStarted === true && !event.inLoopTaskTime() && event.canOpenTask();
}
