import type { TaskData } from '#data/parts/TaskData';
import type { UnlockConditions } from '../orders/BaseGroupTask';
import { isUnlocked } from './isUnlocked';

/**
 * Returns the unlocked orders. With `previousTaskId`, these are only orders that needed this completed order, and
 * orders that need none.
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
