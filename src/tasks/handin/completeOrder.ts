import { TaskType } from '#data/enums/TaskType';
import type { BoardType } from '#framework/constants/BoardType';
import { TIMED_KINDS } from '../bar/timedOrders';
import { BaseGroupTaskHandler } from '../handlers/BaseGroupTaskHandler';
import { BaseGroupTask } from '../orders/BaseGroupTask';
import type { BaseTask } from '../orders/BaseTask';
import type { TaskManager } from '../TaskManager';

/** Kinds of orders after which only orders of the same kind are accepted. */
const KINDS_FOLLOWED_BY_THEMSELVES: readonly TaskType[] = [TaskType.RosePassTask, ...TIMED_KINDS];

/** Ends an order, and accepts new ones unless it was the last order of a cup. */
export function completeOrder(order: BaseTask, manager: TaskManager, boardType: BoardType): void {
  const { taskId, taskType } = order;
  // A rose pass order must not be marked as completed, because `getNextTasks()` below makes it available again.
  if (taskType !== TaskType.RosePassTask) manager.setTaskComplete(taskId, taskType);
  if (taskType === TaskType.CupLimitTask) return;
  const handler = manager.getTaskHandler(taskType);
  if (handler instanceof BaseGroupTaskHandler && order instanceof BaseGroupTask) handler.tryRoundGroup(order.groupId);
  manager.getNextTasks(KINDS_FOLLOWED_BY_THEMSELVES.includes(taskType) ? taskType : undefined, taskId, boardType);
}
