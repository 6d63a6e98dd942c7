/*
 * Offers the unlocked side orders with the lowest ids first, as many as there are free slots. With
 * a previous order id, ordersAfter narrows the choice to its followers and to orders without
 * requirements.
 */
import { MainTaskModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { SublineTask } from '../orders/SublineTask';
import { MAX_ORDERS } from '../TaskInterface';
import { ordersAfter } from './ordersAfter';
import { compareById, TaskHandler } from './TaskHandler';

/** Offers side orders, one at a time. */
@registerClass('SublineTaskHandler')
export class SublineTaskHandler extends TaskHandler<SublineTask> {
  initTasks(): void {
    this.registerRows(MainTaskModel.modelsArray, (row) => new SublineTask(row));
  }

  maxAcceptCount(): number {
    return MAX_ORDERS.side;
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.MAIN;
  }

  findNextTask(previousTaskId?: string): SublineTask[] {
    const freeSlots = this.unusedSlotCount;
    // A negative count must not reach slice below, where it would cut from the end instead of
    // giving an empty list.
    if (freeSlots <= 0) return [];
    // Ids are compared as numbers, so "9" comes before "10".
    const candidates = ordersAfter(this.getCanNotAccept(), this.userTaskData, previousTaskId).sort(compareById);
    return this.accept(candidates.slice(0, freeSlots), 'subline task');
  }
}
