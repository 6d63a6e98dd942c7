import { MainTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { shuffle } from '#framework/utils/lists';
import { RandomLowlyTask } from '../orders/RandomLowlyTask';
import { MAX_ORDERS } from '../TaskInterface';
import { ordersAfter } from './ordersAfter';
import { TaskHandler } from './TaskHandler';

/** Offers small orders if no main order was accepted for a while. A completed small order can be offered again. */
@registerClass('RandomLowlyTaskHandler')
export class RandomLowlyTaskHandler extends TaskHandler<RandomLowlyTask> {
  /** Small orders are offered only if no main order was accepted for this many seconds. */
  acceptSpaceSeconds = 0;

  initTasks(): void {
    this.acceptSpaceSeconds = packNumber('smallOrderPause');
    this.registerRows(MainTaskModel.modelsArray, (row) => new RandomLowlyTask(row));
  }

  maxAcceptCount(): number {
    return MAX_ORDERS.small;
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.MAIN;
  }

  override needSaveStatedTask(state: TaskState): boolean {
    return state === TaskState.DoTasking;
  }

  findNextTask(previousTaskId?: string): RandomLowlyTask[] {
    const freeSlots = this.unusedSlotCount;
    const acceptTime = this.userTaskData?.getTypeAcceptTime(TaskType.MainTask);
    if (freeSlots <= 0 || !acceptTime) return [];
    const elapsed = TickManager.timestamp - acceptTime;
    if (elapsed < this.acceptSpaceSeconds) {
      Logger.info(`Can't accept next rendom lowly task by space sceonds ${elapsed}`);
      return [];
    }
    const candidates = ordersAfter(this.getCanNotAccept(), this.userTaskData, previousTaskId);
    return this.accept(shuffle(candidates).slice(0, freeSlots), 'random lowly task');
  }

  /** Makes the order available again. It is not saved as completed. */
  override setTaskComplete(task: RandomLowlyTask): void {
    this.setTaskState(task, TaskState.CanNotAccept);
  }
}
