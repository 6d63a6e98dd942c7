import type { BaseConfigModel } from '#config/BaseConfigModel';
import { ChefLimitedRewardModel, StagerewardModel } from '#config/generated/models';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { TaskRewardType } from '../TaskInterface';

/** What a run of timed orders leaves in the save. */
export interface RunRecord {
  /** 0 until the event has started its first run. */
  readonly taskLoadStartTime: number;
  readonly rewardDatas: readonly { readonly type: TaskRewardType; readonly count: number }[];
  /** Orders were completed, and the run is over. */
  needSettle(): boolean;
}

interface TimedEvent {
  readonly isActivityOnline: boolean;
  readonly workshopData?: RunRecord;
  readonly userChefData?: { readonly limitedTaskData?: RunRecord };
  inLoopTaskTime(): boolean;
  /** There is time for one more run. */
  canOpenTask(): boolean;
  tryOpenTask(): void;
  /** Takes its orders back when no run is open. */
  checkTaskTimeout(): void;
  trackTaskFinish(count: number, result: unknown): void;
}

interface TimedOrders {
  readonly taskType: TaskType;
  readonly controller: string;
  record(event: TimedEvent): RunRecord | undefined;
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
    controller: 'WorkshopController',
    record: (event) => event.workshopData,
    milestones: () => StagerewardModel.modelsArray,
    points: TaskRewardType.WorkshopPassValue,
    waitCell: 'WorkshopTaskWaitView',
    entrance: 'WorkshopEntrance',
  },
  [BoardType.CHEF]: {
    taskType: TaskType.ChefLimitedTask,
    controller: 'ChefController',
    record: (event) => event.userChefData?.limitedTaskData,
    milestones: () => ChefLimitedRewardModel.modelsArray,
    points: TaskRewardType.ChefPassValue,
    waitCell: 'ChefLimitedOrderTaskWait',
    entrance: 'ChefEntrance',
  },
};

/** Their bar shows one at a time, and its cell goes on with the next. */
export const TIMED_KINDS: readonly TaskType[] = [TaskType.WorkshopTask, TaskType.ChefLimitedTask];

export const timedOrdersOf = (board: BoardType): TimedOrders | undefined => TIMED[board];

export const timedEventOf = (board: BoardType): TimedEvent | undefined => {
  const orders = timedOrdersOf(board);
  return orders && Entry.getController<TimedEvent>(orders.controller);
};

/**
 * Whether the cell that opens the next run belongs on this board's bar: from the event's first run on, between two runs,
 * while there is time for another.
 */
export function waitsForRun(board: BoardType): boolean {
  const event = timedEventOf(board);
  const started = event && (timedOrdersOf(board)?.record(event)?.taskLoadStartTime ?? 0) > 0;
  return Boolean(started && !event.inLoopTaskTime() && event.canOpenTask());
}
