import { PlayerManager } from '#data/PlayerManager';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';

/**
 * The orders of a season end with it, on every board. They must leave the save itself: when a game starts, no board has
 * opened yet, and nobody knows them as orders.
 */
export function clearSeasonOrders(): void {
  const saved = PlayerManager.instance?.userData.taskData;
  for (const orders of [saved?.getNormalTaskData(), saved?.getBoardTaskData(BoardType.CHEF)]) {
    orders?.clearWithType(TaskType.MatchCardTask);
  }
  const manager = Entry.getManager('TaskManager');
  manager?.matchCardTaskAcceptTimeMap.clear();
  const handler = manager?.getTaskHandler(TaskType.MatchCardTask);
  if (!handler?.getDoingTasks().length) return;
  handler.refreshFromSave();
  manager?.updateTaskView();
}
