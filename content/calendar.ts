// Tells which live events the server announces at a given time. The plan is in events.json: eight weeks, which repeat.
import { readJson } from './loadTables';

/** Start and end in days. 0 is the first Monday of the plan at 00:00, 1.5 the Tuesday at 12:00. */
type Span = readonly [from: number, to: number];

interface PlannedRun {
  readonly id: number;
  readonly type: number;
  readonly name: string;
  readonly level: number;
  readonly play: Span;
  /** Time in which the event is visible. The same as `play` by default. */
  readonly show?: Span;
  /** Parameter of the event run. If it is a list, each cycle of the plan uses the next entry. */
  readonly param?: string | readonly string[];
}

interface Plan {
  /** A Monday, such as "2026-01-05". The plan starts on this day and repeats without end. */
  readonly start: string;
  readonly days: number;
  /** Description of each event type. */
  readonly about: Readonly<Record<string, string>>;
  /** Event runs by lane, which is a group of similar events such as "pass" or "game". */
  readonly events: Readonly<Record<string, readonly PlannedRun[]>>;
}

export interface Run extends PlannedRun {
  readonly lane: string;
  readonly show: Span;
  readonly param: string;
  readonly params: readonly string[];
}

/** An event run as the server sends it. Times are Unix times in seconds. */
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

export const plan: Plan = readJson('events.json');
const DAY_SECONDS = 86400;
/** Unix time in seconds at which the plan started: 00:00 in UTC+8. */
export const PLAN_START = Date.parse(`${plan.start}T00:00+08:00`) / 1000;
/**
 * Event runs are announced up to two days before they are visible, so that players who stay logged in get them in time.
 */
const ANNOUNCED_EARLY_SECONDS = 2 * DAY_SECONDS;

/** Difference between the ids of an event run in two consecutive cycles of the plan. */
const IDS_PER_CYCLE = 10000;
/** True if both ids belong to the same run of the plan, in any cycle. */
export const isSameRun = (one: string, other: string): boolean =>
  Number(one) % IDS_PER_CYCLE === Number(other) % IDS_PER_CYCLE;

export const runs: readonly Run[] = Object.entries(plan.events).flatMap(([lane, all]) =>
  all.map(({ param = '', ...run }) => {
    const params = [param].flat();
    return { lane, show: run.play, ...run, param: params[0] ?? '', params };
  }),
);

/**
 * Event type of packs that are sold during another event. The parameter, such as "1062-26", has the id of the packs'
 * entrance and the type of the other event.
 */
export const GIFT_EVENT = 24;
/** Returns the kind of an event run: its type, and for `GIFT_EVENT` also its parameter. */
export const kindOf = (type: number, param: string): string =>
  type === GIFT_EVENT ? `${type} ${param}` : String(type);

interface ListOptions {
  /** Level of the player. Events that need a higher level are left out. No limit by default. */
  readonly level?: number;
  /** Event types to announce. All by default. */
  readonly types?: readonly number[];
}

/**
 * Returns the event runs to announce at the time `now`, at most one of each kind. `start` is the Unix time in seconds
 * at which the plan started.
 */
export function announced(
  now: number,
  start: number,
  { level = Number.POSITIVE_INFINITY, types }: ListOptions = {},
): readonly AnnouncedRun[] {
  const cycle = Math.floor((now - start) / (plan.days * DAY_SECONDS));
  const possible = runs.filter((run) => (types?.includes(run.type) ?? true) && run.level <= level);
  const taken = new Set<string>();
  return [cycle - 1, cycle, cycle + 1]
    .filter((each) => each >= 0)
    .flatMap((each) => possible.map((run) => runInCycle(run, each, start)))
    .filter((run) => run.endShowTime > now && run.startShowTime <= now + ANNOUNCED_EARLY_SECONDS)
    .sort((a, b) => a.startShowTime - b.startShowTime)
    .filter(({ type, activityParam }) => {
      const kind = kindOf(type, activityParam);
      return !taken.has(kind) && taken.add(kind);
    });
}

function runInCycle(run: Run, cycle: number, start: number): AnnouncedRun {
  const timeOf = (day: number) => start + Math.round((cycle * plan.days + day) * DAY_SECONDS);
  const idOf = (id: number | string) => String(cycle * IDS_PER_CYCLE + Number(id));
  const param = run.params[cycle % run.params.length] ?? '';
  return {
    activityId: idOf(run.id),
    type: run.type,
    startTime: timeOf(run.play[0]),
    endTime: timeOf(run.play[1]),
    startShowTime: timeOf(run.show[0]),
    endShowTime: timeOf(run.show[1]),
    activityName: run.name,
    activityDesc: plan.about[run.type] ?? '',
    // A parameter such as "@2801" means the id of run 2801 in the same cycle.
    activityParam: run.param.startsWith('@') ? idOf(run.param.slice(1)) : param,
  };
}
