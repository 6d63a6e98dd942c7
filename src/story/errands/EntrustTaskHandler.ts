/*
 * Turns the config rows of one task type into orders and decides which of them may start.
 * findNextTask takes the orders that were not accepted yet, keeps those that pass checkTaskUnlock,
 * and moves them to DoTasking before returning them. An order that names a commission needs that
 * commission to be running.
 */
import { EntrustTaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TaskHandler } from '#tasks/handlers/TaskHandler';
import { EntrustTask } from './EntrustTask';

/** Offers the orders of commissions. An order can require that earlier ones are completed. */
@registerClass('EntrustTaskHandler')
export class EntrustTaskHandler extends TaskHandler<EntrustTask> {
  initTasks(): void {
    for (const row of EntrustTaskModel.modelsArray) {
      if (row.taskType === TaskType.EntrustTask) this.registerTask(new EntrustTask(row));
    }
  }

  maxAcceptCount(): number {
    return 1;
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.MAIN;
  }

  checkTaskUnlock({ linkEntrustId, unlockIds }: EntrustTask): boolean {
    const isRunning = !linkEntrustId || Entry.getController('EntrustController')?.isEntrustDoing(linkEntrustId);
    // The id 0 counts as completed, so neither ['0'] nor an empty list holds an order back.
    // Without the controller, isRunning is undefined for a linked order, which then stays locked.
    return isRunning === true && unlockIds.every((id) => id === '0' || this.isTaskCompleted(id));
  }

  findNextTask(previousTaskId?: string): EntrustTask[] {
    // An id that this handler does not know starts nothing.
    if (previousTaskId && !this.getTaskById(previousTaskId)) return [];
    if (this.getDoingTasks().length >= this.maxAcceptCount()) return [];
    // With a previous order given, just the orders that list it in unlockIds are considered.
    const next = this.getCanNotAccept().filter(
      (order) => (!previousTaskId || order.unlockIds.includes(previousTaskId)) && this.checkTaskUnlock(order),
    );
    for (const order of next) this.setTaskState(order, TaskState.DoTasking);
    return next;
  }
}
