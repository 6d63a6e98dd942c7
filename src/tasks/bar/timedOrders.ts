import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { Question } from '#framework/Question';
import type { TimedEvent } from './TimedEvent';

interface TimedOrders {
  readonly taskType: TaskType;
  /** Counts the time until the next run. */
  readonly waitCell: string;
  readonly entrance: string;
}

/** Who opens the runs of this board. */
export const timedEvent = new Question<[board: BoardType], TimedEvent | undefined>(undefined);

/** What belongs to timed runs, by the board on which their orders come. */
const ORDERS_BY_BOARD: Readonly<Partial<Record<BoardType, TimedOrders>>> = {
  [BoardType.MAIN]: {
    taskType: TaskType.WorkshopTask,
    waitCell: 'WorkshopTaskWaitView',
    entrance: 'WorkshopEntrance',
  },
  [BoardType.CHEF]: {
    taskType: TaskType.ChefLimitedTask,
    waitCell: 'ChefLimitedOrderTaskWait',
    entrance: 'ChefEntrance',
  },
};

/** Their bar shows one at a time, and its cell goes on with the next. */
export const TIMED_KINDS: readonly TaskType[] = [TaskType.WorkshopTask, TaskType.ChefLimitedTask];

export const timedOrdersOf = (board: BoardType): TimedOrders | undefined => ORDERS_BY_BOARD[board];

export const timedEventOf = (board: BoardType): TimedEvent | undefined => timedEvent.ask(board);

/**
 * Whether the cell that opens the next run belongs on this board's bar: from the event's first run on, between two runs,
 * while there is time for another.
 */
export function canOpenNextRun(board: BoardType): boolean {
  const event = timedEventOf(board);
  return event?.hasStarted === true && !event.inLoopTaskTime() && event.canOpenTask();
}
