import { PackModel } from '#config/generated/models';
import { type PackName, packs } from '#config/packNumber';
import { TaskState } from '#data/enums/TaskState';
import { Logger } from '#framework/host/Logger';
import type { BaseGroupTask } from '../orders/BaseGroupTask';
import { isUnlocked } from './isUnlocked';
import { compareById, TaskHandler } from './TaskHandler';

export type RoundPacks = Readonly<Record<number, PackName>>;

/**
 * Offers orders that belong to groups. Some groups are repeated: they offer one order at a time. When all are
 * completed, the orders at the end of the group are offered again.
 */
export abstract class BaseGroupTaskHandler<Task extends BaseGroupTask = BaseGroupTask> extends TaskHandler<Task> {
  readonly allGroupTasks = new Map<number, Task[]>();

  /**
   * For each repeated group, the name of a setting that contains the id of an order. Only orders of the group with a
   * higher id are offered again.
   */
  protected abstract readonly roundPacks: RoundPacks;

  getRedoTaskPackId(groupId: number): string {
    const name = this.roundPacks[groupId];
    return name ? packs[name][0] : '';
  }

  override needSaveAcceptTime(): boolean {
    return true;
  }

  override registerTask(task: Task): void {
    super.registerTask(task);
    if (task.groupId <= 0) return;
    const group = this.allGroupTasks.get(task.groupId);
    if (!group) this.allGroupTasks.set(task.groupId, [task]);
    else if (!group.includes(task)) group.push(task);
  }

  override clearTasks(): void {
    super.clearTasks();
    this.allGroupTasks.clear();
  }

  checkGroupTaskAllComplete(groupId: number): boolean {
    const group = this.allGroupTasks.get(groupId);
    if (!group?.length) return false;
    return group.every((task) => this.userTaskData?.checkTaskComplete(task.taskId, this.taskType));
  }

  /**
   * Repeats a group if all its orders are completed. Without `groupId`, does this for each group. Returns the ids of
   * the repeated groups.
   */
  tryRoundGroup(groupId?: number): number[] {
    const groups = groupId === undefined ? [...this.allGroupTasks.keys()] : [groupId];
    return groups.filter((each) => this.checkGroupTaskAllComplete(each) && this.roundGroup(each));
  }

  /**
   * Makes the orders at the end of a group available again: those after the order that `roundPacks` defines. Returns
   * false if nothing was repeated.
   */
  roundGroup(groupId: number): boolean {
    if (!groupId) {
      Logger.info(`Invalid group id: ${groupId}`);
      return false;
    }
    const roundTask = PackModel.getModelById(this.getRedoTaskPackId(groupId))?.unlockprice;
    if (!roundTask) {
      Logger.info(`No need to reset task group ${groupId}: no roundTaskId`);
      return false;
    }
    const group = this.allGroupTasks.get(groupId) ?? [];
    if (!group.some((task) => Number(task.taskId) === roundTask)) {
      Logger.error(`Group ${groupId} round error: group ${groupId} tasks not contain roundTask ${roundTask}`);
      return false;
    }
    const repeatedOrders = group.filter((task) => Number(task.taskId) > roundTask);
    if (!repeatedOrders.length) {
      Logger.info(`No need to reset task group ${groupId}: empty groupTaskIds`);
      return false;
    }
    Logger.info(`Start round task group ${groupId}!`);
    for (const task of repeatedOrders) this.setTaskState(task, TaskState.CanNotAccept);
    return true;
  }

  checkHaveDoingGroupTask(groupId: number): boolean {
    return this.getDoingTasks().some((task) => task.groupId === groupId);
  }

  findNextTask(previousTaskId?: string): Task[] {
    const previous = previousTaskId ? this.getTaskById(previousTaskId) : undefined;
    if (previousTaskId && !previous) return [];
    const freeSlots = this.unusedSlotCount;
    if (freeSlots <= 0) return [];
    const groups = this.groupsAfter(previous);
    if (!groups.length) {
      Logger.error('All gorup have doing task, maybe config err.');
      return [];
    }
    const newOrders = groups.flatMap((groupId) => {
      const availableOrders = (this.allGroupTasks.get(groupId) ?? [])
        .filter((task) => task.taskState === TaskState.CanNotAccept && this.checkTaskUnlock(task))
        .sort(compareById);
      return this.isRepeated(groupId) ? availableOrders.slice(0, 1) : availableOrders;
    });
    return this.accept(newOrders.slice(0, freeSlots), 'group task');
  }

  checkTaskUnlock(task: Task): boolean {
    return isUnlocked(task, this.userTaskData);
  }

  private isRepeated(groupId: number): boolean {
    return this.getRedoTaskPackId(groupId) !== '';
  }

  /** Returns the groups that can offer an order. Those after the group of the previous order come first. */
  private groupsAfter(previous: Task | undefined): number[] {
    const groups = [...this.allGroupTasks.keys()]
      .filter((groupId) => !this.isRepeated(groupId) || !this.checkHaveDoingGroupTask(groupId))
      .sort((a, b) => a - b);
    const next = previous ? groups.findIndex((groupId) => groupId > previous.groupId) : 0;
    return next > 0 ? [...groups.slice(next), ...groups.slice(0, next)] : groups;
  }
}
