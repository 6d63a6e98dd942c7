import { MainBpTaskModel } from '#config/generated/models';
import { TaskDetailType } from '#data/TaskDetailType';
import { randomElement } from '#framework/lists';

/** How a daily task is played. */
export enum TaskType {
  None = 0,
  /** Comes again and again; its points never multiply. */
  FIXED = 1,
  /** Counts when nine normal ones are done. */
  HIGHLEVEL = 2,
  NORMAL = 3,
}

export type TaskRow = MainBpTaskModel;

/** What counts towards normal tasks; each day has three of them. */
const COUNTED = [TaskDetailType.POWER, TaskDetailType.STAR, TaskDetailType.OREDER, TaskDetailType.DIAMOND];
/** Tasks of one kind stand together in the table, from easy to hard. */
const GROUP = 3;
const GROUPS = 3;

/** Three kinds of normal tasks with three steps each, and the other two. What the table has not for this level is left out. */
export function drawTasks(level: number): readonly TaskRow[] {
  const left = [...COUNTED];
  while (left.length > GROUPS) left.splice(Math.floor(Math.random() * left.length), 1);
  const kinds = left.sort((a, b) => b - a);
  const rows = MainBpTaskModel.modelsArray;
  const normal: TaskRow[] = [];
  // The hardest rows that the player may have stand last.
  for (let index = rows.length - 1; index >= 0; index--) {
    const row = rows[index];
    if (row?.taskType !== TaskType.NORMAL || row.taskLevel > level) continue;
    if (row.taskDetail !== kinds[normal.length / GROUP]) continue;
    const first = Math.max(0, index - GROUP + 1);
    normal.push(...rows.slice(first, index + 1).reverse());
    index = first;
  }
  const other = (type: TaskType) => rows.findLast((row) => row.taskType === type && row.taskLevel < level) ?? [];
  return [normal, other(TaskType.FIXED), other(TaskType.HIGHLEVEL)].flat();
}

/** What comes again may be the same once more. */
export const drawFixedTask = (): TaskRow | undefined =>
  randomElement(MainBpTaskModel.modelsArray.filter(({ taskType }) => taskType === TaskType.FIXED));
