import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import type { TaskData, TaskLimitedTime } from '#data/parts/TaskData';
import type { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import type { Bar } from '../bar/Bar';
import type { BaseTask } from '../orders/BaseTask';
import type { TaskManager } from '../TaskManager';

const STATES = [TaskState.CanNotAccept, TaskState.DoTasking, TaskState.CompleteTask];

/** Holds the orders of one kind and offers new ones. Updates the state of each order in memory and in the save. */
export abstract class TaskHandler<Task extends BaseTask = BaseTask> {
  /** Set by `TaskManager` directly after creation. */
  taskType = TaskType.MainTask;
  protected readonly mAllIdTasks = new Map<string, Task>();
  protected readonly mStatedIdTasks = new Map(STATES.map((state) => [state, new Map<string, Task>()]));

  abstract initTasks(): void;
  abstract maxAcceptCount(): number;
  /** True if this kind of order is available on the board now. */
  abstract isTaskValid(boardType: BoardType): boolean;
  /**
   * Accepts and returns new orders. `previousTaskId` is an order that was just completed or removed, if there is one.
   */
  abstract findNextTask(previousTaskId?: string): Task[];

  /** The saved states of the orders. Don't keep this object, because the save can be replaced. */
  get userTaskData(): TaskData | undefined {
    return PlayerManager.instance?.userData.taskData.getNormalTaskData();
  }

  get taskManager(): TaskManager | undefined {
    return Entry.getManager('TaskManager');
  }

  setTaskState(task: Task, state: TaskState): void {
    task.taskState = state;
    for (const [each, tasks] of this.mStatedIdTasks) {
      if (each === state) tasks.set(task.taskId, task);
      else tasks.delete(task.taskId);
    }
    const saved = this.userTaskData;
    const isNew = state === TaskState.DoTasking && !saved?.checkTaskDoing(task.taskId, this.taskType);
    if (isNew && this.needSaveAcceptTime()) saved?.updateTypeAcceptTime(this.taskType, TickManager.timestamp);
    saved?.updateTaskState(task.taskId, this.taskType, state, this.needSaveStatedTask(state));
  }

  setTaskStateWithId(taskId: string, state: TaskState): void {
    const task = this.getTaskById(taskId);
    if (task) this.setTaskState(task, state);
    else Logger.error(`task ${taskId} not found`);
  }

  setTaskComplete(task: Task): void {
    this.setTaskState(task, TaskState.CompleteTask);
    this.onTaskComplete(task);
  }

  registerTask(task: Task): void {
    this.mAllIdTasks.set(task.taskId, task);
    this.setTaskState(task, task.taskState ?? this.savedState(task.taskId));
  }

  /** Creates and registers an order for each row that belongs to this kind of order. */
  protected registerRows<Row extends { readonly taskType: number }>(
    rows: readonly Row[],
    createTask: (row: Row) => Task,
  ): void {
    for (const row of rows) if (row.taskType === this.taskType) this.registerTask(createTask(row));
  }

  /** Updates the states of the orders from the save. */
  refreshFromSave(): void {
    for (const task of this.mAllIdTasks.values()) {
      const state = this.savedState(task.taskId);
      const isKnown = state === TaskState.DoTasking || this.needSaveStatedTask(task.taskState ?? state);
      if (isKnown && task.taskState !== state) this.setTaskState(task, state);
    }
  }

  /** Restores the sequence in which the player accepted the orders. Tables list them in another sequence. */
  sortAsAccepted(): void {
    const currentOrders = this.mStatedIdTasks.get(TaskState.DoTasking);
    for (const taskId of this.userTaskData?.getDoingTasks(this.taskType) ?? []) {
      const task = currentOrders?.get(taskId);
      if (!task) continue;
      currentOrders?.delete(taskId);
      currentOrders?.set(taskId, task);
    }
  }

  getAllTasks(): Task[] {
    return [...this.mAllIdTasks.values()];
  }

  getDoingTasks(): Task[] {
    return this.inState(TaskState.DoTasking);
  }

  getCompleteTasks(): Task[] {
    return this.inState(TaskState.CompleteTask);
  }

  getCanNotAccept(): Task[] {
    return this.inState(TaskState.CanNotAccept);
  }

  getTaskById(taskId: string): Task | undefined {
    return this.mAllIdTasks.get(taskId);
  }

  getTaskCount(): number {
    return this.mAllIdTasks.size;
  }

  getStateTaskCount(state: TaskState): number {
    return this.mStatedIdTasks.get(state)?.size ?? 0;
  }

  checkHasStatedTask(state: TaskState, taskId: string): boolean {
    return this.mStatedIdTasks.get(state)?.has(taskId) ?? false;
  }

  isTaskCompleted(taskId: string): boolean {
    return taskId !== '' && this.checkHasStatedTask(TaskState.CompleteTask, taskId);
  }

  /**
   * Called when the player wants to exchange an order. Does nothing by default: only some kinds of orders can be
   * exchanged.
   */
  exchange(_task: Task, _bar: Bar): void {}

  /** Called when the time of an order is over. By default, removes the order without a reward. */
  expire(task: Task, bar: Bar): void {
    bar.replaceOrder(task);
  }

  /** Removes the orders from memory. Their saved states stay. */
  clearTasks(): void {
    this.mAllIdTasks.clear();
    for (const tasks of this.mStatedIdTasks.values()) tasks.clear();
  }

  setTaskLimitedTimeData(task: Task, timestamp = TickManager.timestamp): void {
    this.userTaskData?.setTaskLimitedTimeData(task.taskId, this.taskType, timestamp);
  }

  getTaskLimitedTimeData(task: Task): TaskLimitedTime | undefined {
    return this.userTaskData?.getTaskLimitedTimeData(task.taskId, this.taskType);
  }

  removeTaskLimitedTimeData(task: Task): void {
    this.userTaskData?.removeTaskLimitedTimeData(task.taskId, this.taskType);
  }

  findTimeoutTasks(): Task[] {
    return this.getDoingTasks().filter((task) => {
      const deadline = this.getTaskLimitedTimeData(task)?.timestamp ?? 0;
      return deadline > 0 && deadline <= TickManager.timestamp;
    });
  }

  needSaveStatedTask(_state: TaskState): boolean {
    return true;
  }

  needSaveAcceptTime(): boolean {
    return false;
  }

  onTaskComplete(_task: Task): void {}

  /**
   * Called with the board whose order bar was opened last. Handlers with different orders for each board switch to the
   * orders of this board.
   */
  onTaskViewChange(_boardType: BoardType): void {}

  /**
   * Called to withdraw orders whose time is over. If `keepsReady` is true, orders that can be handed in are not
   * withdrawn.
   */
  tryRecycleTimeoutTasks(_keepsReady = false): void {}

  /** Accepts all these orders and returns them. `description` names them in the log. */
  protected accept(tasks: readonly Task[], description: string): Task[] {
    for (const task of tasks) this.setTaskState(task, TaskState.DoTasking);
    if (tasks.length) Logger.info(`find next ${description}`, tasks.map((task) => task.taskId).join(' '));
    return [...tasks];
  }

  protected get unusedSlotCount(): number {
    return this.maxAcceptCount() - this.getStateTaskCount(TaskState.DoTasking);
  }

  private inState(state: TaskState): Task[] {
    return [...(this.mStatedIdTasks.get(state)?.values() ?? [])];
  }

  private savedState(taskId: string): TaskState {
    const saved = this.userTaskData;
    if (saved?.checkTaskDoing(taskId, this.taskType)) return TaskState.DoTasking;
    return saved?.checkTaskComplete(taskId, this.taskType) ? TaskState.CompleteTask : TaskState.CanNotAccept;
  }
}

export const compareById = (a: BaseTask, b: BaseTask): number => Number(a.taskId) - Number(b.taskId);
