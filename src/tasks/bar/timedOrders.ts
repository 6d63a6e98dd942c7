import { TaskType } from '#data/enums/TaskType';
import { BoardType } from '#framework/constants/BoardType';
import { Question } from '#framework/hooks/Question';
import type { TimedEvent } from './TimedEvent';

interface TimedOrders {
  readonly taskType: TaskType;
  /** Class name of the cell that counts down to the next round. */
  readonly waitCell: string;
  readonly entrance: string;
}

/** Returns the live event with timed orders on this board. */
export const timedEvent = new Question<[board: BoardType], TimedEvent | undefined>(undefined);

/** Timed orders by board, and the cells that belong to them. */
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

export const TIMED_KINDS: readonly TaskType[] = [TaskType.WorkshopTask, TaskType.ChefLimitedTask];

export const timedOrdersOf = (board: BoardType): TimedOrders | undefined => ORDERS_BY_BOARD[board];

export const timedEventOf = (board: BoardType): TimedEvent | undefined => timedEvent.ask(board);

/** True if no round of timed orders is running, and another one can start. */
export function canOpenNextRun(board: BoardType): boolean {
  const event = timedEventOf(board);
  return event?.hasStarted === true && !event.inLoopTaskTime() && event.canOpenTask();
}
