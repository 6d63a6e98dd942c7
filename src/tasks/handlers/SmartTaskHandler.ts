/*
 * Registers the smart orders and withdraws accepted ones that stay unfinished for too long.
 * tryStartTaskCountdown notes a start time for accepted orders, and tryRecycleTimeoutTasks later
 * compares these times with the clock. Both share one map keyed by order id, and an order's entry
 * is removed when it is completed or cleared. The board cells and warehouse items come from the
 * current player on each read, so they follow a replaced save.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { SmartTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskState } from '#data/enums/TaskState';
import { PlayerManager } from '#data/PlayerManager';
import type { WareObject } from '#data/parts/WareObject';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import '#board/data/UserBoardDataModel';
import { SmartTask } from '../orders/SmartTask';
import { BaseSmartTaskHandler } from './BaseSmartTaskHandler';

/** Offers orders for spare items on the main board. Such an order can disappear after some time. */
@registerClass('SmartTaskHandler')
export class SmartTaskHandler extends BaseSmartTaskHandler<SmartTask> {
  /**
   * Server time in seconds at which each order's countdown started. Not saved, so a restart of the game starts the
   * countdown again.
   */
  private readonly _taskTimerMap = new Map<string, number>();

  initTasks(): void {
    this.registerRows(SmartTaskModel.modelsArray, (row) => new SmartTask(row));
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.MAIN;
  }

  get boardGridDatas(): readonly GameBoardGrid[] {
    return PlayerManager.instance?.userData.boardData?.gameBoard.boardGrids ?? [];
  }

  override get wareObjects(): readonly WareObject[] {
    const warehouse = PlayerManager.instance?.userData.unclaimedData;
    // VIP items come first in the combined list. Without a player the list is empty.
    return warehouse ? [...warehouse.vipWareHouseDatas, ...warehouse.wareHouseDatas] : [];
  }

  tryStartTaskCountdown(): void {
    for (const task of this.getDoingTasks()) {
      // Orders that can already be handed in get no countdown. A running countdown keeps its first
      // start time, so repeated calls don't extend it.
      if (task.checkTaskComplete() || this._taskTimerMap.has(task.taskId)) continue;
      this._taskTimerMap.set(task.taskId, TickManager.timestamp);
      Logger.debug(`SmartTaskHandler start task countdown. taskId: ${task.taskId}`);
    }
  }

  override tryRecycleTimeoutTasks(keepsReady = false): void {
    // Iterates over a copy, because clearTask deletes entries from the map.
    for (const [taskId, start] of [...this._taskTimerMap]) {
      const task = this.getTaskById(taskId);
      // The limit itself counts as over: with a life of 300 seconds and a start at 1000, the order
      // stays at 1299 and goes at 1300.
      if (!task || TickManager.timestamp - start < this._taskTimeoutTime) continue;
      if (keepsReady && task.checkTaskComplete()) continue;
      this.clearTask(task);
      Logger.debug(`SmartTaskHandler recycle task. taskId: ${taskId}`);
    }
  }

  /** Removes an order. It can be offered again. */
  clearTask(task: SmartTask): void {
    if (task.taskState !== TaskState.DoTasking) return;
    // Sets the state directly instead of calling setTaskComplete, so onTaskComplete does not run
    // and the timer has to be deleted here.
    this.setTaskState(task, TaskState.CompleteTask);
    this._taskTimerMap.delete(task.taskId);
  }

  /**
   * Without this, an order accepted again under the same id would inherit its old start time and
   * could expire at once.
   */
  override onTaskComplete(task: SmartTask): void {
    this._taskTimerMap.delete(task.taskId);
  }

  private get _taskTimeoutTime(): number {
    return packNumber('smartOrderLife');
  }
}
