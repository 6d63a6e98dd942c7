import { recycleItemsWhenSpecificTaskComplete } from '#board/recycling/lineRecycling';
import { BoardController } from '#board/registry/BoardController';
import { featuresLoaded } from '#common/Feature';
import { TASK_TYPES, TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserResDataModel } from '#data/parts/UserResDataModel';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import { manager } from '#framework/classes/decorators';
import { createInstance } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { AdExchanges } from './AdExchanges';
import { TIMED_KINDS } from './bar/timedOrders';
import type { TaskHandler } from './handlers/TaskHandler';
import { orderRewarded } from './orderMoments';
import type { BaseTask } from './orders/BaseTask';
import { grantOrderRewards } from './payout/grantOrderRewards';
import { OrderPayout } from './payout/OrderPayout';
import { callOrderShare, orderShareOf } from './payout/orderShares';
import { trackOrder } from './payout/trackOrder';
import { BagTaskId, TaskRewardType as Reward, TaskEvent, type TaskViewUpdate } from './TaskInterface';

const REWARDS_WITHOUT_EVENT = [
  Reward.RewardGood,
  Reward.RewardStar,
  Reward.RewardExp,
  Reward.RewardDiamond,
  Reward.RewardCard,
];

/** Manages the orders of all kinds: accepts new ones, completes them, and grants their rewards. */
@manager('TaskManager')
export class TaskManager extends AdExchanges {
  /** Start of the countdown animation for each card order with a time limit: Unix time in seconds, by order id. */
  readonly matchCardTaskAcceptTimeMap = new Map<string, number>();
  private readonly mTaskMap = new Map<TaskType, TaskHandler>();
  private mOldBoardType: BoardType | undefined;
  /** Number of completed orders on each board since the game was started. */
  private readonly mBoardCompletedTaskCount = new Map<BoardType, number>();

  override onInit(): void {
    EventManager.instance?.addListener(EventName.USER_DATA_UPDATE, this.updateFromSave, this);
    inspection.provide('orders', () =>
      this.getSortAllDoingTasks().map((order) => ({
        id: order.markStr,
        wants: order.taskItems.map(({ goodId }) => goodId),
        ready: order.isReady,
      })),
    );
  }

  override onGameStart(): void {
    this.initTasks();
    featuresLoaded.attach('TaskManager', () => this.initTasks(TASK_TYPES.filter((type) => !this.mTaskMap.has(type))));
  }

  get userResData(): UserResDataModel | undefined {
    return PlayerManager.instance?.userResData;
  }

  get completedTaskCount(): number {
    const board = BoardController.curBoardType;
    return board === undefined ? 0 : (this.mBoardCompletedTaskCount.get(board) ?? 0);
  }

  get completeMainBoardTaskCount(): number {
    return this.mBoardCompletedTaskCount.get(BoardType.MAIN) ?? 0;
  }

  initTasks(types: readonly TaskType[] = TASK_TYPES): void {
    for (const type of types) {
      const handler = this.initTaskHandler(type);
      handler?.initTasks();
      // An order bar can already be open when a feature is loaded. The new handler must then be told the board.
      if (this.mOldBoardType !== undefined) handler?.onTaskViewChange(this.mOldBoardType);
      handler?.sortAsAccepted();
    }
  }

  /** Returns the handler of this kind of order, or undefined if its feature is not loaded. */
  initTaskHandler(type: TaskType): TaskHandler | undefined {
    const handler = this.mTaskMap.get(type) ?? createInstance<TaskHandler>(`${TaskType[type]}Handler`);
    if (!handler) return undefined;
    handler.taskType = type;
    this.mTaskMap.set(type, handler);
    return handler;
  }

  getTaskHandler(type: TaskType): TaskHandler | undefined {
    return this.mTaskMap.get(type);
  }

  getTaskById(taskId: string, type: TaskType): BaseTask | undefined {
    return this.getTaskHandler(type)?.getTaskById(taskId);
  }

  /** Makes the order bar update its cells. `hasNewCompleteTask` is true if an order may have become ready. */
  updateTaskView(hasNewCompleteTask = false, boardType?: BoardType): void {
    const update: TaskViewUpdate = { hasNewCompleteTask, boardType };
    EventManager.instance?.dispatchEvent(TaskEvent.UpdateTaskView, update);
  }

  getAllDoingTasks(boardType: BoardType): BaseTask[] {
    return this.handlersOf(boardType).flatMap((handler) => handler.getDoingTasks());
  }

  getSortAllDoingTasks(boardType = BoardController.curBoardType): BaseTask[] {
    return boardType === undefined ? [] : this.sortTasks(this.getAllDoingTasks(boardType));
  }

  /** Sorts the list in place, the highest score first. If scores are equal, timed orders come before others. */
  sortTasks<Task extends BaseTask>(tasks: Task[]): Task[] {
    const urgency = ({ taskType }: BaseTask) => Number(TIMED_KINDS.includes(taskType));
    return tasks.sort((a, b) => b.getScore() - a.getScore() || urgency(b) - urgency(a));
  }

  /** Returns the id of each needed item. An id is repeated if the item is needed several times. */
  getAllNeedItemIds(boardType: BoardType): string[] {
    return this.getAllDoingTasks(boardType).flatMap((task) => task.taskItems.map((item) => item.goodId));
  }

  /** Accepts and returns new orders of one kind, or of all kinds that the board has. */
  getNextTasks(type?: TaskType, previousTaskId?: string, boardType = BoardController.curBoardType): BaseTask[] {
    if (boardType === undefined) return [];
    return this.handlersOf(boardType)
      .filter((handler) => type === undefined || handler.taskType === type)
      .flatMap((handler) => handler.findNextTask(previousTaskId));
  }

  setTaskComplete(taskId: string, type: TaskType): void {
    const task = this.getTaskById(taskId, type);
    if (!task) return;
    this.getTaskHandler(type)?.setTaskComplete(task);
    OrderPayout.logErrors(`recycling the lines of order ${task.markStr}`, () =>
      recycleItemsWhenSpecificTaskComplete(task.configModel),
    );
    PlayerManager.sync();
  }

  /**
   * Adds the rewards of an order to the save, and returns their animations. `apply` is false if the server has already
   * added the items, resources and cards.
   */
  takeTaskCompleteRewards(task: BaseTask, startWorldPosition: Point, boardType: BoardType, apply = true): OrderPayout {
    OrderPayout.logErrors('the report to analytics', () => trackOrder(task));
    const animations: (() => void)[] = [];
    this.onTaskComplete(task, startWorldPosition, (show) => animations.push(show));
    this.addCompleteTaskCount(task);
    const rewards = task.rewardItems.filter(({ type }) => this.rewardCondition(type, boardType));
    const payout = grantOrderRewards(task, rewards, { from: startWorldPosition, apply });
    for (const show of animations) payout.showLater(show);
    return payout;
  }

  addCompleteTaskCount(task: BaseTask): void {
    if (task.taskType === TaskType.MainTask) {
      PlayerManager.instance?.userData.statisticData.increaseMainTaskCompleteCount();
    }
  }

  /**
   * Counts the completed order, and emits `orderRewarded`. `runLater` receives functions that must run when the rewards
   * are shown.
   */
  onTaskComplete(task: BaseTask, startWorldPosition: Point, runLater = (show: () => void): void => show()): void {
    const board = BoardController.curBoardType;
    if (board !== undefined) this.mBoardCompletedTaskCount.set(board, this.completedTaskCount + 1);
    orderRewarded.emit(task, startWorldPosition, runLater);
  }

  /** True if orders on this board currently give the reward. False if the feature that gives it is not loaded. */
  rewardCondition(type: Reward, boardType: BoardType): boolean {
    return (
      REWARDS_WITHOUT_EVENT.includes(type) ||
      callOrderShare(type, ({ isGiven }) => isGiven?.(boardType) ?? true) === true
    );
  }

  isRewardHide(type: Reward): boolean {
    return orderShareOf(type)?.isHidden === true;
  }

  checkAllMainTaskCompleted(): boolean {
    const completed = PlayerManager.instance?.userData.taskData.getCompletedTasks(TaskType.MainTask) ?? [];
    const all = this.getTaskHandler(TaskType.MainTask)?.getTaskCount() ?? 0;
    return completed.length >= (completed.includes(BagTaskId) ? all : all - 1);
  }

  onDayChange(): void {
    PlayerManager.instance?.userData.taskData.onDayChange();
  }

  /** True if the time of a card order is over, so that the player must decide whether to keep it. */
  needAskKeepTask(): boolean {
    return Boolean(this.getTaskHandler(TaskType.MatchCardTask)?.findTimeoutTasks().length);
  }

  /** Deletes the saved states of the chef event's orders, so that these orders are available again. */
  clearChefTask(): void {
    const saved = PlayerManager.instance?.userData.taskData;
    saved?.getBoardTaskData(BoardType.CHEF)?.clear();
    // Makes `onEnterTaskView` update all handlers, even if the player opens the same board again.
    this.mOldBoardType = undefined;
    for (const type of [TaskType.ChefTask, TaskType.ChefSmartTask, TaskType.ChefLimitedTask]) {
      const handler = this.getTaskHandler(type);
      handler?.clearTasks();
      saved?.getNormalTaskData().clearWithType(type);
      handler?.initTasks();
    }
  }

  /** Called when an order bar opens. Handlers that hold the orders of one board at a time switch to this board. */
  onEnterTaskView(boardType: BoardType): void {
    if (this.mOldBoardType === boardType) return;
    this.mOldBoardType = boardType;
    for (const handler of this.mTaskMap.values()) handler.onTaskViewChange(boardType);
  }

  private handlersOf(boardType: BoardType): TaskHandler[] {
    return [...this.mTaskMap.values()].filter((handler) => handler.isTaskValid(boardType));
  }

  /** Updates the states of the orders after the save has been corrected. */
  private updateFromSave(): void {
    for (const handler of this.mTaskMap.values()) handler.refreshFromSave();
    Logger.info('The orders were updated from the corrected save.');
  }
}
