/** Types of tasks in the balloon race. */
export enum SkyTaskType {
  /** Collect meteor pieces. */
  WISH = 1,
  /** Finish a number of races. */
  COUNT = 2,
  /** Finish a number of races at a given place or a better one. */
  RANK = 3,
}

export interface SkyTaskRow {
  readonly taskType: number;
  readonly taskId: number;
  readonly condition: readonly number[];
  readonly rewardId: string;
  readonly rewardId2: string;
}

/**
 * Returns the task with this number. After the last row, the last task is repeated, and each repetition of a `COUNT`
 * task needs one more race than the one before. `RANK` tasks are not repeated: returns undefined.
 */
export function skyTaskAt(rows: readonly SkyTaskRow[], type: number, id: number): SkyTaskRow | undefined {
  const rowsOfType = rows.filter(({ taskType }) => taskType === type).sort((a, b) => a.taskId - b.taskId);
  const last = rowsOfType.at(-1);
  if (!last || id <= last.taskId) return rowsOfType.find(({ taskId }) => taskId === id);
  if (type === SkyTaskType.RANK) return undefined;
  const more = type === SkyTaskType.COUNT ? id - last.taskId : 0;
  return { ...last, taskId: id, condition: last.condition.map((number) => number + more) };
}

/** Returns the number of races that count for a task. `places`: the player's places in the finished races. */
export function countTaskRaces({ taskType, condition: [, target = 1] }: SkyTaskRow, places: readonly number[]): number {
  return taskType === SkyTaskType.RANK ? places.filter((place) => place <= target).length : places.length;
}

/** Players below this level get the smaller reward of a `WISH` task. */
export const MIN_FULL_WISH_LEVEL = 15;

/** Returns the id of the reward bundle from which a player of this level can choose. */
export const wishOf = ({ rewardId, rewardId2 }: SkyTaskRow, level: number): string =>
  (level < MIN_FULL_WISH_LEVEL && rewardId2) || rewardId;
