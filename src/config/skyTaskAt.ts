/** The kinds of tasks in the notebook of the balloon race. */
export enum SkyTaskType {
  /** Meteor pieces become a wish. */
  WISH = 1,
  /** So many races. */
  COUNT = 2,
  /** So many races in a place, or a better one. */
  RANK = 3,
}

export interface SkyTaskRow {
  readonly taskType: number;
  readonly taskId: number;
  readonly condition: readonly number[];
  readonly rewardId: string;
  readonly rewardId2: string;
}

/** A task by its number; behind the end of the table wishes come again, and races grow more by one each time. */
export function skyTaskAt(rows: readonly SkyTaskRow[], type: number, id: number): SkyTaskRow | undefined {
  const rowsOfType = rows.filter(({ taskType }) => taskType === type).sort((a, b) => a.taskId - b.taskId);
  const last = rowsOfType.at(-1);
  if (!last || id <= last.taskId) return rowsOfType.find(({ taskId }) => taskId === id);
  if (type === SkyTaskType.RANK) return undefined;
  const more = type === SkyTaskType.COUNT ? id - last.taskId : 0;
  return { ...last, taskId: id, condition: last.condition.map((number) => number + more) };
}

/** How much of a task is done: `places` are those of all finished races, from 1. */
export function countTaskRaces({ taskType, condition: [, target = 1] }: SkyTaskRow, places: readonly number[]): number {
  return taskType === SkyTaskType.RANK ? places.filter((place) => place <= target).length : places.length;
}

/** Below this level a wish is a smaller one. */
const MIN_FULL_WISH_LEVEL = 15;

/** The bundle from which somebody of that level may choose. */
export const wishOf = ({ rewardId, rewardId2 }: SkyTaskRow, level: number): string =>
  (level < MIN_FULL_WISH_LEVEL && rewardId2) || rewardId;
