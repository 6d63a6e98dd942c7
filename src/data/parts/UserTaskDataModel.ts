/*
 * Keeps the orders of a save in memory and turns them into a protobuf message and back. One
 * `TaskData` holds the common list, and a map holds a `BoardTaskData` for each board type. Methods
 * that ask about or change a task pass straight to the common list and do not look at the boards.
 * Callers reach a board's orders through `getBoardTaskData` and work on that object. Only the day
 * change, saving and loading go over both.
 */
import { create } from '@bufbuild/protobuf';
import { BoardType } from '#framework/constants/BoardType';
import * as pb from '#schema/pb';
import type { TaskState } from '../enums/TaskState';
import type { TaskType } from '../enums/TaskType';
import type { ISerializationModel } from '../models/ISerializationModel';
import { BoardTaskData } from './BoardTaskData';
import { TaskData, type TaskLimitedTime } from './TaskData';

/**
 * These boards have a list from the start, even before anything is loaded.
 */
const BOARDS = [BoardType.MAIN, BoardType.CUP, BoardType.CHEF, BoardType.AUTUMN, BoardType.YUANXIAO];

/** Part 6 of the save: accepted and completed orders. There is a common list, and one list for each board. */
export class UserTaskDataModel implements ISerializationModel<pb.UserTaskData> {
  rosePassTaskId = '';
  /** Ids of item lines that went out of use when the player completed certain orders. */
  recycleMergeLines: string[] = [];
  private readonly mTaskData = new TaskData();
  private readonly mBoardTaskDatas = new Map(BOARDS.map((type) => [type, new BoardTaskData(type)]));

  getNormalTaskData(): TaskData {
    return this.mTaskData;
  }

  /**
   * Returns undefined for a board that is neither in `BOARDS` nor was added while loading. It does
   * not create a list.
   */
  getBoardTaskData(boardType: BoardType): BoardTaskData | undefined {
    return this.mBoardTaskDatas.get(boardType);
  }

  getCompletedTasks(type?: TaskType): string[] {
    return this.mTaskData.getCompletedTasks(type);
  }

  checkTaskComplete(taskId: string, type?: TaskType): boolean {
    return this.mTaskData.checkTaskComplete(taskId, type);
  }

  checkTasksComplete(taskIds: readonly string[]): boolean {
    return this.mTaskData.checkTasksComplete(taskIds);
  }

  checkTaskDoing(taskId: string, type?: TaskType): boolean {
    return this.mTaskData.checkTaskDoing(taskId, type);
  }

  updateTaskState(taskId: string, type: TaskType, state: TaskState, save: boolean): void {
    this.mTaskData.updateTaskState(taskId, type, state, save);
  }

  getTypeAcceptTime(type: TaskType): number | undefined {
    return this.mTaskData.getTypeAcceptTime(type);
  }

  updateTypeAcceptTime(type: TaskType, time: number): void {
    this.mTaskData.updateTypeAcceptTime(type, time);
  }

  clearTypeAcceptTime(type: TaskType): void {
    this.mTaskData.clearTypeAcceptTime(type);
  }

  setupTaskLimitedTimeDatas(type: TaskType): void {
    this.mTaskData.setupTaskLimitedTimeDatas(type);
  }

  setTaskLimitedTimeData(taskId: string, type: TaskType, time: number): void {
    this.mTaskData.setTaskLimitedTimeData(taskId, type, time);
  }

  getTaskLimitedTimeData(taskId: string, type: TaskType): TaskLimitedTime | undefined {
    return this.mTaskData.getTaskLimitedTimeData(taskId, type);
  }

  removeTaskLimitedTimeData(taskId: string, type: TaskType): void {
    this.mTaskData.removeTaskLimitedTimeData(taskId, type);
  }

  clearTaskLimitedTimeData(type: TaskType): void {
    this.mTaskData.clearTaskLimitedTimeData(type);
  }

  /**
   * Also reaches the lists that loading has added for boards outside `BOARDS`.
   */
  onDayChange(): void {
    this.mTaskData.onDayChange();
    for (const data of this.mBoardTaskDatas.values()) data.onDayChange();
  }

  /** Replaces the orders in the common list. Does not change the lists of the boards. */
  override(message: pb.UserTaskData): void {
    // `rosePassTaskId` and `recycleMergeLines` also keep their values here, unlike in
    // `deserialization`.
    this.mTaskData.override(message.typeTaskDatas);
  }

  /**
   * Boards without any task data are left out of the message. The lines are copied, so later
   * changes to the array here do not reach a message that was already made.
   */
  serialization(): pb.UserTaskData {
    return create(pb.UserTaskDataSchema, {
      roseTaskId: this.rosePassTaskId,
      recycleMergeLines: [...this.recycleMergeLines],
      typeTaskDatas: this.mTaskData.serializationTypeTaskDatas(),
      boardTaskDatas: [...this.mBoardTaskDatas.values()]
        .map((data) => data.serialization())
        .filter((data) => data.typeTaskDatas.length > 0),
    });
  }

  /**
   * Without a message everything stays as it is. With one, a board that the message does not
   * mention keeps its current list, because only the boards listed there are loaded. An entry
   * without a board type goes to the list for `BoardType.NONE`.
   */
  deserialization(message: pb.UserTaskData | undefined): this {
    if (!message) return this;
    this.rosePassTaskId = message.roseTaskId ?? '';
    this.recycleMergeLines = [...message.recycleMergeLines];
    this.mTaskData.deserializationTypeTaskDatas(message.typeTaskDatas);
    for (const data of message.boardTaskDatas) this.boardData(data.boardType ?? BoardType.NONE).deserialization(data);
    return this;
  }

  /** Returns the orders of a board. Adds a list for an unknown board, so that its orders stay in the save. */
  private boardData(boardType: BoardType): BoardTaskData {
    const data = this.mBoardTaskDatas.get(boardType) ?? new BoardTaskData(boardType);
    // Setting a list that is already in the map changes nothing, so only a new one is really
    // added.
    this.mBoardTaskDatas.set(boardType, data);
    return data;
  }
}
