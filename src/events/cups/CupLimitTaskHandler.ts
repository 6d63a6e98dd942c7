import { moduleChanged } from '#common/tabs/moduleChanged';
import { ChallengeFinalTaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TaskHandler } from '#tasks/handlers/TaskHandler';
import { CupLimitTask } from './CupOrders';

/** Offers the last order of the current cup until the player has won the cup's trophy. */
@registerClass('CupLimitTaskHandler')
export class CupLimitTaskHandler extends TaskHandler<CupLimitTask> {
  initTasks(): void {
    this.registerRows(ChallengeFinalTaskModel.modelsArray, (row) => new CupLimitTask(row));
    this.resetTasks();
  }

  resetTasks(): void {
    const cupId = PlayerManager.instance?.userData.cupData?.curCupId;
    if (!cupId) return;
    for (const task of this.getAllTasks()) {
      if (task.taskState === TaskState.CompleteTask) continue;
      this.setTaskState(task, task.cupId === cupId ? TaskState.DoTasking : TaskState.CanNotAccept);
    }
  }

  findNextTask(): CupLimitTask[] {
    return [];
  }

  maxAcceptCount(): number {
    return 0;
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.CUP;
  }

  override onTaskViewChange(): void {
    this.resetTasks();
  }
}

// Resets the orders when the player enters a cup. `onTaskViewChange()` is not enough, because the player can go from
// one cup to another without opening a different board in between.
moduleChanged.attach('CupLimitTaskHandler', () => {
  const handler = Entry.getManager('TaskManager')?.getTaskHandler(TaskType.CupLimitTask);
  if (handler instanceof CupLimitTaskHandler) handler.resetTasks();
});
