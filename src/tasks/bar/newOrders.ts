import { TaskType } from '#data/enums/TaskType';
import type { BoardType } from '#framework/constants/BoardType';
import type { BaseTask } from '../orders/BaseTask';
import type { TaskManager } from '../TaskManager';

export const KINDS_OFFERED_AT_OPENING: readonly TaskType[] = [
  TaskType.MainTask,
  TaskType.SublineTask,
  TaskType.RandomLowlyTask,
  TaskType.SmartTask,
  TaskType.MainCardTask,
  TaskType.MatchCardTask,
  TaskType.CupTask,
  TaskType.CupSmartTask,
  TaskType.ChefTask,
  TaskType.ChefSmartTask,
  TaskType.PetLimitTask,
  TaskType.WorkshopTask,
  TaskType.ChefLimitedTask,
  TaskType.EntrustTask,
];

/** Kinds of orders to offer when the player reaches a new level or discovers a new item. */
export const KINDS_UNLOCKED_BY_PROGRESS: readonly TaskType[] = [
  TaskType.MainTask,
  TaskType.SublineTask,
  TaskType.CupTask,
  TaskType.ChefTask,
];

/**
 * Kinds of orders that are checked regularly while the player is on the board. `intervalSeconds` is the interval in
 * seconds.
 */
export const KINDS_CHECKED_REGULARLY: readonly {
  readonly types: readonly TaskType[];
  readonly intervalSeconds: number;
}[] = [
  { types: [TaskType.SmartTask, TaskType.CupSmartTask, TaskType.ChefSmartTask], intervalSeconds: 20 },
  // Small orders are offered less often.
  { types: [TaskType.RandomLowlyTask], intervalSeconds: 120 },
];

/**
 * Lets the handlers withdraw orders whose time is over, then accepts and returns new ones. If `keepsReady` is true,
 * orders that can be handed in are not withdrawn.
 */
export const acceptNewOrders = (
  manager: TaskManager,
  board: BoardType,
  types: readonly TaskType[],
  keepsReady = false,
): BaseTask[] =>
  types.flatMap((type) => {
    const handler = manager.getTaskHandler(type);
    if (!handler?.isTaskValid(board)) return [];
    handler.tryRecycleTimeoutTasks(keepsReady);
    return handler.findNextTask();
  });
