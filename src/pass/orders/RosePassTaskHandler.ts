/*
 * Keeps a chain of orders going: one is in progress, and when it is handed in or replaced, its
 * successor is chosen, saved and accepted. The id of the current order lives in the player's task
 * data, so `initTasks` can resume it after a restart. Replacement runs through `exchange`, which
 * leaves the order alone until the video step calls back.
 */
import { SnowtaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { PlayerManager } from '#data/PlayerManager';
import type { UserTaskDataModel } from '#data/parts/UserTaskDataModel';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { randomElement } from '#framework/utils/lists';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import type { Bar } from '#tasks/bar/Bar';
import { exchangeForVideo } from '#tasks/handlers/exchangeForVideo';
import { TaskHandler } from '#tasks/handlers/TaskHandler';
import { ORDERED_COUNT, RosePassTask } from './RosePassTask';

/** Provides one `RosePassTask` at a time, while the pass of the main board can be played. */
@registerClass('RosePassTaskHandler')
export class RosePassTaskHandler extends TaskHandler<RosePassTask> {
  initTasks(): void {
    const { taskData } = this;
    for (const row of SnowtaskModel.modelsArray) {
      const order = new RosePassTask(row);
      if (row.id === taskData?.rosePassTaskId) order.taskState = TaskState.DoTasking;
      this.registerTask(order);
    }
    // When an order was resumed above, this call changes nothing, because an order is already in
    // progress. Otherwise it starts the first one. While the pass is closed the saved id is
    // cleared, so a later season does not resume an old order.
    if (this.isOpen) this.findNextTask();
    else if (taskData) taskData.rosePassTaskId = '';
  }

  maxAcceptCount(): number {
    return 0;
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.MAIN && this.isOpen;
  }

  /**
   * Returns the next order. `previousId` is the id of the order that was handed in or replaced. That order can come
   * again later.
   */
  findNextTask(previousId?: string): RosePassTask[] {
    const previous = this.getDoingTasks().find(({ taskId }) => taskId === previousId);
    // An id that is not in progress is ignored, so handing in the same order twice does not skip
    // ahead.
    if (previousId && !previous) return [];
    // Must come before the check for orders in progress below. Otherwise the previous order would
    // still count and no successor would be accepted.
    if (previous) this.setTaskState(previous, TaskState.CanNotAccept);
    const next = this.findSuccessor(previous);
    if (!next || this.getDoingTasks().length) return [];
    if (this.taskData) this.taskData.rosePassTaskId = next.taskId;
    trackEvent('h_pass_task_receive', { task_id: next.taskId });
    return this.accept([next], 'rose pass task');
  }

  /** Replaces an order, usually after a video or a video ticket. */
  override exchange(order: RosePassTask, bar: Bar): void {
    exchangeForVideo(RewardAdSpot.RosePassTaskRefresh, bar, () => this.replace(order, bar));
  }

  private get isOpen(): boolean {
    return this.taskManager?.isMainPassCardValid ?? false;
  }

  private get taskData(): UserTaskDataModel | undefined {
    return PlayerManager.instance?.userData.taskData;
  }

  private findSuccessor(previous: RosePassTask | undefined): RosePassTask | undefined {
    const all = this.getAllTasks();
    // The order at index 3 leads to index 4. The one at index 9 gives 10, which is past the
    // ordered part, so the choice is random.
    const index = previous ? all.indexOf(previous) + 1 : 0;
    if (index < Math.min(ORDERED_COUNT, all.length)) return all[index];
    const others = all.filter((order) => order !== previous);
    // Repeats the previous order if there is no other one.
    return randomElement(others) ?? previous;
  }

  private replace(order: RosePassTask, bar: Bar): void {
    const { taskManager: manager } = this;
    // If the bar refuses, nothing is counted and no new waiting time starts.
    if (!manager || !bar.replaceOrder(order)) return;
    manager.startRosePassAdRefresh();
    const count = manager.getRosePassTaskRefreshCount() + 1;
    manager.setRosePassTaskRefreshCount(count);
    trackEvent('rose_pass_task_refresh', {
      task_id: order.taskId,
      refresh_num: count,
      current_value: PlayerManager.instance?.userResData.getResourceByType(ResourceType.Rose) ?? 0,
    });
  }
}
