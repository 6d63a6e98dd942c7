import type { TaskData } from '#data/parts/TaskData';
import type { UnlockConditions } from '../orders/BaseGroupTask';
import { isUnlocked } from './isUnlocked';

/**
 * Returns the unlocked orders. With `previousTaskId`, returns only those that required this order, and those that
 * require no other order.
 */
export const ordersAfter = <Task extends UnlockConditions>(
  tasks: readonly Task[],
  saved: TaskData | undefined,
  previousTaskId: string | undefined,
): Task[] =>
  tasks.filter(
    (task) =>
      isUnlocked(task, saved) && (!previousTaskId || !task.unlockIds.length || task.unlockIds.includes(previousTaskId)),
  );
