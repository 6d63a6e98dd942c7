import type { TimedEvent, TimedRun } from '#board/awaited';
import type { BaseConfigModel } from '#config/BaseConfigModel';
import { ChefLimitedRewardModel, StagerewardModel } from '#config/generated/models';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { TaskRewardType } from '../TaskInterface';

interface TimedOrders {
  readonly taskType: TaskType;
  event(): TimedEvent | undefined;
  run(): TimedRun | undefined;
  milestones(): readonly BaseConfigModel[];
  readonly points: TaskRewardType;
  /** Counts the time until the next run. */
  readonly waitCell: string;
  readonly entrance: string;
}

/** The events whose orders come in timed runs, by the board on which they do. */
const TIMED: Readonly<Partial<Record<BoardType, TimedOrders>>> = {
  [BoardType.MAIN]: {
    taskType: TaskType.WorkshopTask,
    event: () => Entry.getController('WorkshopController'),
    run: () => Entry.getController('WorkshopController')?.workshopData,
    milestones: () => StagerewardModel.modelsArray,
    points: TaskRewardType.WorkshopPassValue,
    waitCell: 'WorkshopTaskWaitView',
    entrance: 'WorkshopEntrance',
  },
  [BoardType.CHEF]: {
    taskType: TaskType.ChefLimitedTask,
    event: () => Entry.getController('ChefController'),
    run: () => Entry.getController('ChefController')?.userChefData?.limitedTaskData,
    milestones: () => ChefLimitedRewardModel.modelsArray,
    points: TaskRewardType.ChefPassValue,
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
  const isStarted = (TIMED[board]?.run()?.taskLoadStartTime ?? 0) > 0;
  return isStarted && event !== undefined && !event.inLoopTaskTime() && event.canOpenTask();
}
