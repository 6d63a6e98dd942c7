import { MainBpTaskModel } from '#config/generated/models';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import { randomElement } from '#framework/utils/lists';

/** Kind of a daily task, not of an order. */
export enum TaskType {
  None = 0,
  /**
   * Repeated task: when it is completed, another repeated task follows. A long absence does not increase its points.
   */
  FIXED = 1,
  /** Last task of the day. Its progress counts only after nine normal tasks are completed. */
  HIGHLEVEL = 2,
  NORMAL = 3,
}

export type TaskRow = MainBpTaskModel;

/** Kinds of actions for normal tasks. Each day has three of them. */
export const NORMAL_TASK_TYPES = [
  TaskDetailType.POWER,
  TaskDetailType.STAR,
  TaskDetailType.OREDER,
  TaskDetailType.DIAMOND,
];
/** Number of normal tasks for each kind of action. Their rows follow each other in the table, from easy to hard. */
export const TASKS_PER_TYPE = 3;
export const TYPES_PER_DAY = 3;
/** Number of normal tasks that unlock the last task. */
export const NORMAL_TASK_COUNT = TYPES_PER_DAY * TASKS_PER_TYPE;
/** Length of a season of daily tasks. */
export const SEASON_DAYS = 28;

/**
 * Returns new tasks for a level of the pass: three normal tasks for each of three kinds of actions, a repeated task and
 * a last task.
 * Tasks that the table lacks for this level are left out.
 */
export function drawTasks(level: number): readonly TaskRow[] {
  const left = [...NORMAL_TASK_TYPES];
  while (left.length > TYPES_PER_DAY) left.splice(Math.floor(Math.random() * left.length), 1);
  const kinds = left.sort((a, b) => b - a);
  const rows = MainBpTaskModel.modelsArray;
  const normal: TaskRow[] = [];
  // Starts at the end of the table, to find the hardest tasks for this level.
  for (let index = rows.length - 1; index >= 0; index--) {
    const row = rows[index];
    if (row?.taskType !== TaskType.NORMAL || row.taskLevel > level) continue;
    if (row.taskDetail !== kinds[normal.length / TASKS_PER_TYPE]) continue;
    const first = Math.max(0, index - TASKS_PER_TYPE + 1);
    normal.push(...rows.slice(first, index + 1).reverse());
    index = first;
  }
  const other = (type: TaskType) => rows.findLast((row) => row.taskType === type && row.taskLevel < level) ?? [];
  return [normal, other(TaskType.FIXED), other(TaskType.HIGHLEVEL)].flat();
}

/** Returns a random repeated task. It may be the same as the previous one. */
export const drawFixedTask = (): TaskRow | undefined =>
  randomElement(MainBpTaskModel.modelsArray.filter(({ taskType }) => taskType === TaskType.FIXED));
