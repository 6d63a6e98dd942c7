import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';

/**
 * Removes the orders that give season cards, on all boards.
 * Changes the save directly, because at the start of the game no board is open and the order handler does not know
 * these orders yet.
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
