import type { TaskData } from '#data/parts/TaskData';
import type { UnlockConditions } from '../orders/BaseGroupTask';
import { isUnlocked } from './isUnlocked';

/** The unlocked orders; right behind a completed one only those that wait for it, or for none. */
export const ordersAfter = <Task extends UnlockConditions>(
  tasks: readonly Task[],
  saved: TaskData | undefined,
  previousTaskId: string | undefined,
): Task[] =>
  tasks.filter(
    (task) =>
      isUnlocked(task, saved) && (!previousTaskId || !task.unlockIds.length || task.unlockIds.includes(previousTaskId)),
  );
