import { packNumber } from '#config/packNumber';
import { TaskState } from '#data/enums/TaskState';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { pick } from '#framework/utils/lists';
import { BaseBoardTaskHandler } from '#tasks/handlers/BaseBoardTaskHandler';
import { PetLimitTask } from './PetLimitTask';

const rules = () => Entry.getController('PetPassCardController');

/** Chooses the orders of the cat: one at a time on each board, if the pool has enough points. */
@registerClass('PetLimitTaskHandler')
export class PetLimitTaskHandler extends BaseBoardTaskHandler<PetLimitTask> {
  /** Does nothing, because the orders depend on the board. `resetTasks` adds them. */
  initTasks(): void {}

  resetTasks(): void {
    const { boardType, taskType } = this;
    const rows = boardType === undefined ? [] : (rules()?.ordersOn(boardType) ?? []);
    for (const row of rows) if (row.taskType === taskType) this.registerTask(new PetLimitTask(row));
    this.userTaskData?.setupTaskLimitedTimeDatas(taskType);
  }

  maxAcceptCount(): number {
    return 1;
  }

  isTaskValid(board: BoardType): boolean {
    const event = rules();
    return event?.isPlayable === true && board === this.boardType && event.ordersOn(board).length > 0;
  }

  findNextTask(previousId?: string): PetLimitTask[] {
    const event = rules();
    if (!event || !this.canTakeTask()) return [];
    const offered = pick(this.getCanNotAccept());
    for (const order of this.accept(offered, 'cat order')) {
      const end = Math.min(event.activity?.endOpenTime ?? 0, TickManager.timestamp + order.limitTime);
      this.setTaskLimitedTimeData(order, end);
      const previous = previousId && this.getTaskById(previousId)?.taskId;
      trackEvent('cat_task_show', { pool_score: event.pool.points, ...(previous && { task_id: previous }) });
    }
    // Makes the last order available again only after the next one is chosen, so that the same order is not chosen
    // twice in a row.
    for (const done of this.getCompleteTasks()) this.setTaskState(done, TaskState.CanNotAccept);
    return offered;
  }

  /** Returns true if a new order could appear now. */
  canTakeTask(): boolean {
    const points = rules()?.pool.points ?? 0;
    return (
      points >= packNumber('catOrderPool') &&
      this.unusedSlotCount > 0 &&
      this.secondsSinceLastOrder >= packNumber('catOrderPause')
    );
  }

  /** Unix time in seconds when the current order ends, or 0 if there is none. */
  get endTime(): number {
    const [order] = this.getDoingTasks();
    return (order && this.getTaskLimitedTimeData(order)?.timestamp) ?? 0;
  }

  /** Called when an order is handed in or its time is over. */
  override onTaskComplete(order: PetLimitTask): void {
    const leave_time = Math.max(0, (this.getTaskLimitedTimeData(order)?.timestamp ?? 0) - TickManager.timestamp);
    trackEvent('cat_task_hide', {
      pool_score: rules()?.pool.points ?? 0,
      end_type: leave_time > 0 ? 1 : 2,
      task_id: order.taskId,
      leave_time,
    });
    this.removeTaskLimitedTimeData(order);
    PrefUtils.setInt(this.lastOrderKey, TickManager.timestamp);
  }

  /** Seconds since the last order on this board ended. */
  private get secondsSinceLastOrder(): number {
    return TickManager.timestamp - PrefUtils.getInt(this.lastOrderKey);
  }

  private get lastOrderKey(): string {
    return `pet_limit_task_complete_times_${this.boardType ?? BoardType.MAIN}`;
  }
}
