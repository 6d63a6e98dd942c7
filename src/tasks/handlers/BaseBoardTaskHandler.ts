import { PlayerManager } from '#data/PlayerManager';
import type { TaskData } from '#data/parts/TaskData';
import type { BoardType } from '#framework/BoardType';
import type { BaseTask } from '../orders/BaseTask';
import { TaskHandler } from './TaskHandler';

/** Holds the orders of one board at a time: those of the bar that was opened last. */
export abstract class BaseBoardTaskHandler<Task extends BaseTask = BaseTask> extends TaskHandler<Task> {
  /** None until a bar has opened; then the states that belong to no board count. */
  boardType: BoardType | undefined;

  /** Registers the orders that serve `boardType`. */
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
