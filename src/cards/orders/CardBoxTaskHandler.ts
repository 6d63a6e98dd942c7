/*
 * Holds the card box orders of one board at a time and decides when new ones may be offered. A
 * change of board clears the orders and builds them again from the config rows of the new board.
 * Subclasses supply the rows and the order objects, check `canOffer` before they pick a next
 * order, and narrow the candidates with `filterUnlocked`.
 */
import { BoardController } from '#board/registry/BoardController';
import type { BaseConfigModel } from '#config/BaseConfigModel';
import { TaskState } from '#data/enums/TaskState';
import { BoardType } from '#framework/constants/BoardType';
import { BaseBoardTaskHandler } from '#tasks/handlers/BaseBoardTaskHandler';
import { isUnlocked } from '#tasks/handlers/isUnlocked';
import type { UnlockConditions } from '#tasks/orders/BaseGroupTask';
import type { BaseTask } from '#tasks/orders/BaseTask';

/**
 * Base class for the handlers of orders that give card boxes. These orders appear on the main board and on the chef
 * board.
 */
export abstract class CardBoxTaskHandler<
  Row extends BaseConfigModel & { readonly taskType: number },
  Task extends BaseTask & UnlockConditions,
> extends BaseBoardTaskHandler<Task> {
  protected abstract readonly isOpen: boolean;

  protected abstract rowsFor(isChef: boolean): readonly Row[];
  protected abstract createOrder(row: Row): Task;

  /** Does nothing, because `onTaskViewChange` registers the orders. */
  initTasks(): void {}

  override onTaskViewChange(boardType: BoardType): void {
    this.clearTasks();
    // Undefined stands for the main board, and also for any other board that is not the chef
    // board. Must be set before `resetTasks`, which picks the rows by it.
    this.boardType = boardType === BoardType.CHEF ? boardType : undefined;
    this.resetTasks();
  }

  resetTasks(): void {
    for (const row of this.rowsFor(this.boardType === BoardType.CHEF)) {
      if (row.taskType === this.taskType) this.registerTask(this.createOrder(row));
    }
  }

  isTaskValid(board: BoardType): boolean {
    if (!this.isOpen) return false;
    if (board === BoardType.MAIN) return this.boardType === undefined;
    // The chef board also needs at least one registered order. The main board has no such
    // condition.
    return board === this.boardType && this.getTaskCount() > 0;
  }

  override needSaveStatedTask(state: TaskState): boolean {
    return state === TaskState.DoTasking;
  }

  checkTaskUnlock(task: Task): boolean {
    return isUnlocked(task, this.userTaskData);
  }

  protected get canOffer(): boolean {
    const board = BoardController.curBoardType;
    return board !== undefined && this.isTaskValid(board) && this.unusedSlotCount > 0;
  }

  protected filterUnlocked(tasks: readonly Task[]): Task[] {
    return tasks.filter((task) => this.checkTaskUnlock(task));
  }
}
