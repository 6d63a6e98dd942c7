import { announced } from '#content/calendar';
import type { LiveEvent } from '#server/World';

const DAY = 86_400;
/** The event calendar repeats after this many days. */
const CALENDAR_DAYS = 56;

/**
 * Returns the events with the numbers in `types`, such as "45,26", as if they started at `now`. Adds the raffles and
 * packs that belong to them.
 */
export function openEvents(types = '', now = Math.floor(Date.now() / 1000)): readonly LiveEvent[] | undefined {
  if (!types) return undefined;
  const runs = types.split(',').flatMap((type) => {
    const run = Array.from(
      { length: CALENDAR_DAYS },
      (_, day) => announced(day * DAY, 0, { types: [Number(type)] })[0],
    ).find(Boolean);
    if (!run) throw new Error(`--event: the calendar (content/events.json) has no event "${type}".`);
    const delay = now - run.startTime;
    const timeFields = ['startTime', 'endTime', 'startShowTime', 'endShowTime'] as const;
    const others = announced(run.startTime, 0);
    return [run, ...others.filter((each) => belongsTo(run, each))].map((each) => ({
      ...each,
      ...Object.fromEntries(timeFields.map((name) => [name, each[name] + delay])),
    }));
  });
  return [...new Map(runs.map((run) => [run.activityId, run])).values()];
}

const LEAGUE = 40;

/** Like `openEvents`, but adds the league. Returns undefined if no events are chosen. */
export const eventsBesideLeague = (types = ''): readonly LiveEvent[] | undefined =>
  openEvents(types && `${types},${LEAGUE}`);

/** True for a raffle that uses tickets from this event run, and for packs that are sold with the event. */
const belongsTo = (run: LiveEvent, { activityParam }: LiveEvent): boolean =>
  activityParam === run.activityId || activityParam.endsWith(`-${run.type}`);
