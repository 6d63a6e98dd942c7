import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BoardController } from '#board/registry/BoardController';
import { packNumber } from '#config/packNumber';
import { TaskState } from '#data/enums/TaskState';
import type { WareObject } from '#data/parts/WareObject';
import { TickManager } from '#framework/time/TickManager';
import { shuffle } from '#framework/utils/lists';
import type { BaseSmartTask } from '../orders/BaseSmartTask';
import { MAX_ORDERS } from '../TaskInterface';
import { TaskHandler } from './TaskHandler';

/** Offers orders for spare items: the player has more of them than other orders need. */
export abstract class BaseSmartTaskHandler<Task extends BaseSmartTask = BaseSmartTask> extends TaskHandler<Task> {
  /** All items that orders of this kind can need. */
  readonly allNeedItemIds: string[] = [];

  /** Board cells that are searched for spare items. */
  abstract get boardGridDatas(): readonly GameBoardGrid[];

  /** Minimum seconds between two searches for orders. */
  get takeTaskInterval(): number {
    return packNumber('smartOrderPause');
  }

  maxAcceptCount(): number {
    return MAX_ORDERS.smart;
  }

  get canAcceptTaskCount(): number {
    return this.unusedSlotCount;
  }

  /** Warehouse slots that are searched for spare items. */
  get wareObjects(): readonly WareObject[] {
    return [];
  }

  override registerTask(task: Task): void {
    super.registerTask(task);
    for (const { goodId } of task.taskItems)
      if (!this.allNeedItemIds.includes(goodId)) this.allNeedItemIds.push(goodId);
  }

  findNextTask(previousTaskId?: string): Task[] {
    if (previousTaskId) return [];
    const now = TickManager.timestamp;
    const lastAttempt = this.userTaskData?.getTypeAcceptTime(this.taskType);
    if (lastAttempt !== undefined && now - lastAttempt < this.takeTaskInterval) return [];
    this.userTaskData?.updateTypeAcceptTime(this.taskType, now);
    const freeSlots = this.canAcceptTaskCount;
    if (freeSlots <= 0) return [];
    const spareCounts = this.countSpareItems();
    const candidates = [...this.getCanNotAccept(), ...this.getCompleteTasks()].filter((task) =>
      task.taskItems.every(({ goodId }) => (spareCounts.get(goodId) ?? 0) >= task.unlockCount),
    );
    const chosen = candidates.length > freeSlots ? shuffle(candidates).slice(0, freeSlots) : candidates;
    for (const task of chosen) this.setTaskState(task, TaskState.DoTasking);
    return chosen;
  }

  checkTaskUnlock(_task: Task): boolean {
    return true;
  }

  /** Returns how many of each item are spare: the items that were found, minus those that the accepted orders need. */
  private countSpareItems(): Map<string, number> {
    const spareCounts = new Map<string, number>();
    const addCount = (itemId: string | undefined, change: number) => {
      if (itemId !== undefined) spareCounts.set(itemId, (spareCounts.get(itemId) ?? 0) + change);
    };
    for (const grid of this.boardGridDatas) if (!grid.isEmpty && !grid.item?.isFrozen) addCount(grid.item?.itemId, 1);
    for (const slot of this.wareObjects) addCount(slot.itemData?.itemId, 1);
    const board = BoardController.curBoardType;
    if (board !== undefined) for (const id of this.taskManager?.getAllNeedItemIds(board) ?? []) addCount(id, -1);
    return spareCounts;
  }
}
