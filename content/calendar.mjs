// Which live events a server announces at a time; the plan itself is events.json, eight weeks that come round again.
import { readFileSync } from 'node:fs';

export const plan = JSON.parse(readFileSync(new URL('events.json', import.meta.url), 'utf8'));
const DAY = 86400;
/** A run is announced this long before it shows: players who stay in the game must not miss its beginning. */
const AHEAD = 2 * DAY;

/** Ids of a run differ by it from one round to the next. */
const ROUND = 10000;
/** The same run of the plan, in whatever round. */
export const isSameRun = (one, other) => Number(one) % ROUND === Number(other) % ROUND;

/**
 * Every run of the plan with the lane it stands in; `show` is `play` where nothing else is said. With several `params` a
 * run takes the next one each time it comes round.
 */
export const runs = Object.entries(plan.events).flatMap(([lane, all]) =>
  all.map(({ param = '', ...run }) => {
    const params = [param].flat();
    return { lane, show: run.play, ...run, param: params[0], params };
  }),
);

/** Gifts beside live events: their parameter names the entrance, and the event that they follow. */
export const GIFTS = 24;
/** The game looks at one run of a type, but for such gifts: there is one for each event. */
export const kindOf = (type, param) => (type === GIFTS ? `${type} ${param}` : String(type));

/**
 * The list for a player's login. `start` is a Monday, 00:00 in UTC+8; times are in seconds.
 * Of each kind only the first run that has not ended stands in it.
 * `built` says for which types the game has screens; without it the plan's own list counts.
 */
export function announced(now, start, { level = Number.POSITIVE_INFINITY, built = plan.built } = {}) {
  const round = Math.floor((now - start) / (plan.days * DAY));
  const taken = new Set();
  return [round - 1, round, round + 1]
    .filter((each) => each >= 0)
    .flatMap((each) => {
      const day = (days) => start + Math.round((each * plan.days + days) * DAY);
      const idOf = (id) => String(each * ROUND + Number(id));
      const paramOf = ({ params }) => params[each % params.length];
      return runs.map((run) => ({
        activityId: idOf(run.id),
        type: run.type,
        startTime: day(run.play[0]),
        endTime: day(run.play[1]),
        startShowTime: day(run.show[0]),
        endShowTime: day(run.show[1]),
        activityName: run.name,
        activityDesc: plan.about[run.type],
        activityParam: run.param.startsWith('@') ? idOf(run.param.slice(1)) : paramOf(run),
        level: run.level,
      }));
    })
    .filter((run) => built.includes(run.type) && run.level <= level)
    .filter((run) => run.endShowTime > now && run.startShowTime <= now + AHEAD)
    .sort((a, b) => a.startShowTime - b.startShowTime)
    .filter(({ type, activityParam }) => {
      const kind = kindOf(type, activityParam);
      return !taken.has(kind) && taken.add(kind);
    })
    .map(({ level: _, ...run }) => run);
}
