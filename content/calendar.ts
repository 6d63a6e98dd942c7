// Which live events a server announces at a time; the plan itself is events.json, eight weeks that come round again.
import { readFileSync } from 'node:fs';

/** From one day of the plan to another. */
type Span = readonly [from: number, to: number];

interface PlannedRun {
  readonly id: number;
  readonly type: number;
  readonly name: string;
  readonly level: number;
  readonly play: Span;
  /** As `play` where nothing else is said. */
  readonly show?: Span;
  /** Of several a run takes the next one each time it comes round. */
  readonly param?: string | readonly string[];
}

interface Plan {
  readonly days: number;
  /** The types that the game has screens for. */
  readonly built: readonly number[];
  /** A line about every type that exists. */
  readonly about: Readonly<Record<string, string>>;
  /** The runs by the lanes in which they follow each other. */
  readonly events: Readonly<Record<string, readonly PlannedRun[]>>;
}

export interface Run extends PlannedRun {
  readonly lane: string;
  readonly show: Span;
  readonly param: string;
  readonly params: readonly string[];
}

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

export const plan: Plan = JSON.parse(readFileSync(new URL('events.json', import.meta.url), 'utf8'));
const DAY_SECONDS = 86400;
/** A run is announced this long before it shows: players who stay in the game must not miss its beginning. */
const ANNOUNCED_EARLY_SECONDS = 2 * DAY_SECONDS;

/** Ids of a run differ by it from one round to the next. */
const IDS_PER_CYCLE = 10000;
/** The same run of the plan, in whatever round. */
export const isSameRun = (one: string, other: string): boolean =>
  Number(one) % IDS_PER_CYCLE === Number(other) % IDS_PER_CYCLE;

export const runs: readonly Run[] = Object.entries(plan.events).flatMap(([lane, all]) =>
  all.map(({ param = '', ...run }) => {
    const params = [param].flat();
    return { lane, show: run.play, ...run, param: params[0] ?? '', params };
  }),
);

/** Gifts beside live events: their parameter names the entrance, and the event that they follow. */
export const GIFT_EVENT = 24;
/** The game looks at one run of a type, but for such gifts: there is one for each event. */
export const kindOf = (type: number, param: string): string =>
  type === GIFT_EVENT ? `${type} ${param}` : String(type);

interface ListOptions {
  /** Of the player. */
  readonly level?: number;
  readonly built?: readonly number[];
}

/**
 * The list for a player's login. `start` is a Monday, 00:00 in UTC+8; times are in seconds.
 * Of each kind only the first run that has not ended stands in it.
 */
export function announced(
  now: number,
  start: number,
  { level = Number.POSITIVE_INFINITY, built = plan.built }: ListOptions = {},
): readonly AnnouncedRun[] {
  const cycle = Math.floor((now - start) / (plan.days * DAY_SECONDS));
  const possible = runs.filter((run) => built.includes(run.type) && run.level <= level);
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
    // "@2801" names another run of the same round.
    activityParam: run.param.startsWith('@') ? idOf(run.param.slice(1)) : param,
  };
}
