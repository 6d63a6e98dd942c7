import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { TaskState } from '../enums/TaskState';
import { TASK_TYPES, type TaskType } from '../enums/TaskType';

export interface TaskLimitedTime {
  readonly taskId: string;
  /** Unix time in seconds at which the order ends. 0 or less if it has no time limit. */
  readonly timestamp: number;
}

/**
 * The orders in the save: for each type of order, the ids of the completed and accepted orders, and the time limits.
 */
export class TaskData {
  private readonly completed = new Map<TaskType, Set<string>>(TASK_TYPES.map((type) => [type, new Set()]));
  private readonly doing = new Map<TaskType, Set<string>>(TASK_TYPES.map((type) => [type, new Set()]));
  private readonly acceptTimes = new Map<TaskType, number>();
  private readonly limitedTimes = new Map<TaskType, TaskLimitedTime[]>();

  getCompletedTasks(type?: TaskType): string[] {
    return setsOf(this.completed, type).flatMap((ids) => [...ids]);
  }

  /** Ids of accepted orders, oldest first. */
  getDoingTasks(type: TaskType): string[] {
    return [...(this.doing.get(type) ?? [])];
  }

  checkTaskComplete(taskId: string, type?: TaskType): boolean {
    return setsOf(this.completed, type).some((ids) => ids.has(taskId));
  }

  /** True if all these orders are completed. Ignores the id "0", which means "no condition" in the order tables. */
  checkTasksComplete(taskIds: readonly string[]): boolean {
    return taskIds.every((id) => Number(id) === 0 || this.checkTaskComplete(id));
  }

  checkTaskDoing(taskId: string, type?: TaskType): boolean {
    return setsOf(this.doing, type).some((ids) => ids.has(taskId));
  }

  /** Saves the new state of an order. If `save` is false, only removes its old state. */
  updateTaskState(taskId: string, type: TaskType, state: TaskState, save: boolean): void {
    const completed = this.completed.get(type);
    const doing = this.doing.get(type);
    if (!taskId || !completed || !doing) return;
    if (state !== TaskState.DoTasking) doing.delete(taskId);
    if (state !== TaskState.CompleteTask) completed.delete(taskId);
    if (!save) return;
    if (state === TaskState.DoTasking) doing.add(taskId);
    if (state === TaskState.CompleteTask) completed.add(taskId);
  }

  getTypeAcceptTime(type: TaskType): number | undefined {
    return this.acceptTimes.get(type);
  }

  updateTypeAcceptTime(type: TaskType, time: number): void {
    this.acceptTimes.set(type, time);
  }

  clearTypeAcceptTime(type: TaskType): void {
    this.acceptTimes.delete(type);
  }

  getTaskLimitedTimeData(taskId: string, type: TaskType): TaskLimitedTime | undefined {
    return this.limitedTimes.get(type)?.find((entry) => entry.taskId === taskId);
  }

  setTaskLimitedTimeData(taskId: string, type: TaskType, timestamp: number): void {
    this.removeTaskLimitedTimeData(taskId, type);
    this.limitedTimes.set(type, [...(this.limitedTimes.get(type) ?? []), { taskId, timestamp }]);
  }

  removeTaskLimitedTimeData(taskId: string, type: TaskType): void {
    this.keepLimitedTimes(type, (entry) => entry.taskId !== taskId);
  }

  clearTaskLimitedTimeData(type: TaskType): void {
    this.limitedTimes.delete(type);
  }

  /** Removes the time limits of orders that are no longer accepted. */
  setupTaskLimitedTimeDatas(type: TaskType): void {
    this.keepLimitedTimes(type, (entry) => this.checkTaskDoing(entry.taskId, type));
  }

  clearWithType(type: TaskType): void {
    this.completed.get(type)?.clear();
    this.doing.get(type)?.clear();
    this.acceptTimes.delete(type);
    this.limitedTimes.delete(type);
  }

  clear(): void {
    for (const type of TASK_TYPES) this.clearWithType(type);
  }

  /** Does nothing, because orders have no daily data. */
  onDayChange(): void {}

  serializationTypeTaskDatas(): pb.TypeTaskData[] {
    return TASK_TYPES.flatMap((type) => {
      const completedTasks = this.getCompletedTasks(type);
      const doingTasks = this.getDoingTasks(type);
      const lastAcceptTime = this.acceptTimes.get(type) ?? 0;
      if (!completedTasks.length && !doingTasks.length && lastAcceptTime <= 0) return [];
      const data = create(pb.TypeTaskDataSchema, { type, completedTasks, doingTasks });
      if (lastAcceptTime > 0) data.lastAcceptTime = lastAcceptTime;
      data.limitedTimeDatas = (this.limitedTimes.get(type) ?? []).map((entry) =>
        create(pb.LimitedTimeDataSchema, entry),
      );
      return [data];
    });
  }

  deserializationTypeTaskDatas(datas: readonly pb.TypeTaskData[]): this {
    for (const data of datas) {
      const type: TaskType = data.type ?? 0;
      const completed = this.completed.get(type);
      const doing = this.doing.get(type);
      if (!completed || !doing) continue;
      for (const id of data.completedTasks) completed.add(id);
      for (const id of data.doingTasks) doing.add(id);
      this.limitedTimes.set(
        type,
        data.limitedTimeDatas.map(({ taskId = '', timestamp = 0 }) => ({ taskId, timestamp })),
      );
      if (data.lastAcceptTime) this.acceptTimes.set(type, data.lastAcceptTime);
    }
    return this;
  }

  /** Replaces all completed and accepted orders. The times of orders change only for the types in `datas`. */
  override(datas: readonly pb.TypeTaskData[]): void {
    for (const ids of [...this.completed.values(), ...this.doing.values()]) ids.clear();
    this.deserializationTypeTaskDatas(datas);
  }

  private keepLimitedTimes(type: TaskType, keep: (entry: TaskLimitedTime) => boolean): void {
    const entries = this.limitedTimes.get(type);
    if (entries) this.limitedTimes.set(type, entries.filter(keep));
  }
}

function setsOf(sets: ReadonlyMap<TaskType, Set<string>>, type?: TaskType): Set<string>[] {
  if (type === undefined) return [...sets.values()];
  const ids = sets.get(type);
  return ids ? [ids] : [];
}
