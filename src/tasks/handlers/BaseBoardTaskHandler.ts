import { PlayerManager } from '#data/PlayerManager';
import type { TaskData } from '#data/parts/TaskData';
import type { BoardType } from '#framework/constants/BoardType';
import type { BaseTask } from '../orders/BaseTask';
import { TaskHandler } from './TaskHandler';

/** Base class for handlers whose orders depend on the board. Holds the orders of one board at a time. */
export abstract class BaseBoardTaskHandler<Task extends BaseTask = BaseTask> extends TaskHandler<Task> {
  /** Board whose saved orders are used. If undefined, uses the saved list that is common to all boards. */
  boardType: BoardType | undefined;

  /** Registers the orders of `boardType`. */
  abstract resetTasks(): void;

  override get userTaskData(): TaskData | undefined {
    if (this.boardType === undefined) return super.userTaskData;
    return PlayerManager.instance?.userData.taskData.getBoardTaskData(this.boardType);
  }

  override onTaskViewChange(boardType: BoardType): void {
    this.clearTasks();
    this.boardType = boardType;
    this.resetTasks();
  }
}
