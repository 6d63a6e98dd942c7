import { TaskState } from '#data/enums/TaskState';
import type { BoardType } from '#framework/constants/BoardType';
import { randomElement } from '#framework/utils/lists';
import { TaskHandler } from '#tasks/handlers/TaskHandler';
import type { TaskRewardType } from '#tasks/TaskInterface';
import { LoopOrder, type LoopOrderRow } from './LoopOrder';
import type { LoopRun } from './LoopRun';

/**
 * Base class that chooses the orders of a timed round, one at a time. An order can require that another one is
 * completed first.
 */
export abstract class LoopOrderHandler extends TaskHandler<LoopOrder> {
  protected abstract readonly rows: readonly LoopOrderRow[];
  protected abstract readonly points: TaskRewardType;
  protected abstract readonly run: LoopRun | undefined;

  initTasks(): void {
    this.registerRows(this.rows, (row) => new LoopOrder(row, this.points));
  }

  isTaskValid(board: BoardType): boolean {
    return this.run?.isOpen === true && this.run.board === board;
  }

  maxAcceptCount(): number {
    return 1;
  }

  findNextTask(finishedId?: string): LoopOrder[] {
    if (finishedId) {
      const finished = this.getTaskById(finishedId);
      if (!finished) return [];
      if (finished.isLoop) this.setTaskState(finished, TaskState.CanNotAccept);
    }
    if (this.unusedSlotCount <= 0) return [];
    const pool = this.getCanNotAccept().filter((order) => this.checkTaskUnlock(order));
    const next = randomElement(pool);
    if (!next) return [];
    this.run?.saveLastOrder(next.taskId);
    return this.accept([next], 'timed order');
  }

  /** Returns true if the order can be the next one, after the orders that are already completed in this round. */
  checkTaskUnlock(order: LoopOrder): boolean {
    const done = this.getCompleteTasks();
    return done.length ? done.some(({ taskId }) => taskId === order.unlockId) : order.isGroupFirstTask();
  }

  /** Makes all orders available again for the next round. */
  resetAllTask(): void {
    for (const order of [...this.getDoingTasks(), ...this.getCompleteTasks()]) {
      this.setTaskState(order, TaskState.CanNotAccept);
    }
  }
}
