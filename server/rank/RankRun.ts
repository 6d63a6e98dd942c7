/** An event run. Times are Unix times in seconds. */
export interface EventRun {
  readonly activityId: string;
  readonly type: number;
  /** Parameter of the event, such as the id of a cup. */
  readonly param?: string;
  readonly begin: number;
  readonly end: number;
}

/** A player's scores in the rankings of one event run. */
export interface RankRun extends EventRun {
  /** Group for the daily lists, in which players with similar payments are compared. */
  readonly dayGroup: number;
  readonly group: number;
  /** True if the player has chosen the group. This is possible only once in an event run. */
  readonly hasChosen: boolean;
  /** The latest score of each day. Days without a new score are missing. */
  readonly scores: readonly (readonly [day: number, score: number])[];
  /**
   * Earliest time at which the player can have begun to collect the next points, as Unix time in seconds. The server
   * uses it to find impossible scores.
   */
  readonly until?: number | undefined;
  /** A higher score from the last upload. The server accepts it at `time`, without another upload. */
  readonly next?: { readonly score: number; readonly time: number } | undefined;
  /** Names of the lists that were evaluated. */
  readonly settled: readonly string[];
}

/** Returns the run at the time `now`. Includes the score of `next` if `next.time` is reached. */
export function runAt(run: RankRun, now: number): RankRun {
  const { next, scores } = run;
  const last = scores.at(-1);
  if (!next || !last || next.time > now) return run;
  return { ...withScore(run, last[0], next.score), until: next.time, next: undefined };
}

export const scoreOn = ({ scores }: RankRun, day: number): number => scores.findLast(([each]) => each <= day)?.[1] ?? 0;

export const pointsOn = (run: RankRun, day: number): number => scoreOn(run, day) - scoreOn(run, day - 1);

export function withScore(run: RankRun, day: number, score: number): RankRun {
  return { ...run, scores: [...run.scores.filter(([each]) => each !== day), [day, score]] };
}
