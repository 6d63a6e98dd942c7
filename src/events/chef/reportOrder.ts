/*
 * Turns a finished order into one analytics event, built from the order, a table of numbers and
 * the pass card.
 */
import { BoardController } from '#board/registry/BoardController';
import { TaskType } from '#data/enums/TaskType';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseTask } from '#tasks/orders/BaseTask';

/**
 * A type without an entry is reported as 1, while ChefSmartTask, for example, gives 5.
 */
const KINDS: Readonly<Partial<Record<TaskType, number>>> = {
  [TaskType.ChefSmartTask]: 5,
  [TaskType.ChefLimitedTask]: 4,
  [TaskType.MainCardTask]: 2,
  [TaskType.MatchCardTask]: 3,
};

/** Reports each order that the player hands in on the kitchen's board, including orders for cards. */
export function reportOrder({ taskId: task_id, taskType }: BaseTask): void {
  if (BoardController.curBoardType !== BoardType.CHEF) return;
  // Without a controller or card data, the item number is 0.
  trackEvent('activity_task_finish', {
    activity_name: 'cook',
    task_id,
    task_type: KINDS[taskType] ?? 1,
    current_item_num: Entry.getController('ChefPassCardViewController')?.passCardData?.exp ?? 0,
  });
}
