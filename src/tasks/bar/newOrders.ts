import { TaskType } from '#data/TaskType';
import type { BoardType } from '#framework/BoardType';
import type { BaseTask } from '../orders/BaseTask';
import type { TaskManager } from '../TaskManager';

/** Kinds that the bar asks for new orders when it opens. */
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

/** Kinds that a new level or a discovery may open. */
export const KINDS_UNLOCKED_BY_PROGRESS: readonly TaskType[] = [
  TaskType.MainTask,
  TaskType.SublineTask,
  TaskType.CupTask,
  TaskType.ChefTask,
];

/** Kinds that come, and go, while the player stays: how many seconds lie between two looks. */
export const KINDS_CHECKED_REGULARLY: readonly { readonly types: readonly TaskType[]; readonly every: number }[] = [
  { types: [TaskType.SmartTask, TaskType.CupSmartTask, TaskType.ChefSmartTask], every: 20 },
  // A steady stream of small orders would keep the player from the large ones.
  { types: [TaskType.RandomLowlyTask], every: 120 },
];

/** Lets these kinds take back what has run out and accept new orders; gives the new ones. */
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
