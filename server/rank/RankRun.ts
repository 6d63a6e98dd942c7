/** One run of an event; times in seconds. */
export interface Round {
  readonly activityId: string;
  readonly type: number;
  /** What the calendar adds, such as the cup of the season. */
  readonly param?: string;
  readonly begin: number;
  readonly end: number;
}

/** A player's part in the rankings of one run. */
export interface RankRun extends Round {
  /** The days' lists compare people who pay alike. */
  readonly dayGroup: number;
  readonly group: number;
  /** The group is the player's own choice, and holds for this run. */
  readonly hasChosen: boolean;
  /** For each day on which the score changed the one it ended with. */
  readonly scores: readonly (readonly [day: number, score: number])[];
  /** Up to then all time is used up by the points that count. */
  readonly until?: number | undefined;
  /** What the last save has told counts from then on, up to this score: no other one may follow. */
  readonly next?: { readonly score: number; readonly time: number } | undefined;
  /** The names of lists that have had their prizes. */
  readonly settled: readonly string[];
}

/** The run at a moment, with all that counts by then. */
export function runAt(run: RankRun, now: number): RankRun {
  const { next, scores } = run;
  const last = scores.at(-1);
  if (!next || !last || next.time > now) return run;
  return { ...withScore(run, last[0], next.score), until: next.time, next: undefined };
}

export const scoreOn = ({ scores }: RankRun, day: number): number => scores.findLast(([each]) => each <= day)?.[1] ?? 0;

export const grownOn = (run: RankRun, day: number): number => scoreOn(run, day) - scoreOn(run, day - 1);

export function withScore(run: RankRun, day: number, score: number): RankRun {
  return { ...run, scores: [...run.scores.filter(([each]) => each !== day), [day, score]] };
}
