import type { TaskData } from '#data/parts/TaskData';
import type { UnlockConditions } from '../orders/BaseGroupTask';
import { isUnlocked } from './isUnlocked';

/**
 * Returns the unlocked orders. After a completed order, these are only orders that needed it, and orders that need no
 * other order.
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
