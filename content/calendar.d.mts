/** A run as the server lists it at the login; times in seconds. */
export interface AnnouncedRun {
  readonly activityId: string;
  readonly type: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly startShowTime: number;
  readonly endShowTime: number;
  readonly activityName: string;
  readonly activityDesc: string;
  readonly activityParam: string;
}

/** The calendar of events.json; `about` has every type that exists. */
export const plan: {
  readonly days: number;
  readonly about: Readonly<Record<string, string>>;
  readonly built: readonly number[];
};

/** A run of the plan; its times are days, `lane` is its place in events.json. */
export interface Run {
  readonly id: number;
  readonly lane: string;
  readonly type: number;
  readonly name: string;
  readonly level: number;
  readonly play: readonly [from: number, to: number];
  readonly show: readonly [from: number, to: number];
  readonly param: string;
}
export const runs: readonly Run[];

/** The type of gifts beside live events. */
export const GIFTS: number;
/** Of each kind the game looks at one run at a time. */
export function kindOf(type: number, param: string): string;

/** Ids of two rounds of the calendar may name the same run of its plan. */
export function isSameRun(one: string, other: string): boolean;

export function announced(
  now: number,
  start: number,
  wish?: { readonly level?: number; readonly built?: readonly number[] },
): readonly AnnouncedRun[];
