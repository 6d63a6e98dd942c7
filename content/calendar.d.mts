export interface PlannedRun {
  readonly id: number;
  readonly type: number;
  readonly lane: string;
  readonly name: string;
  readonly level: number;
  readonly play: readonly [number, number];
  readonly show: readonly [number, number];
  readonly param: string;
}

export const plan: { readonly days: number; readonly built: readonly number[] };
export const runs: readonly PlannedRun[];

export function announced(
  now: number,
  start: number,
  options?: { readonly level?: number; readonly built?: readonly number[] },
): {
  readonly activityId: string;
  readonly type: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly startShowTime: number;
  readonly endShowTime: number;
  readonly activityName: string;
  readonly activityDesc: string;
  readonly activityParam: string;
}[];
