import { EnActivityType } from '#schema/generated/enums_pb';
import { GIFT_EVENT, kindOf, plan, type Run, runs } from '../calendar';
import type { Inspection } from './Inspection';

/** Maximum number of characters in the name of an event. */
const MAX_NAME_LENGTH = 8;
/**
 * Player level. At any time, the calendar must contain a "festival" or a "game" that players of this level can play.
 */
const USUAL_LEVEL = 10;
const GAME_LANES: readonly string[] = ['festival', 'game'];
/** Maximum number of runs in `GAME_LANES` at the same time. */
const MAX_GAMES = 2;

/** Types without an event: the game has no code for them. */
const UNUSED_TYPES: readonly EnActivityType[] = [
  EnActivityType.ACTIVITY_TYPE_NONE,
  EnActivityType.ACTIVITY_TYPE_NORMAL,
  EnActivityType.ACTIVITY_TYPE_LIMIT_ORDER,
  EnActivityType.ACTIVITY_TYPE_GIFTPACK_TOW,
  EnActivityType.ACTIVITY_TYPE_DIVERSION,
  EnActivityType.ACTIVITY_TYPE_NEW_YEAR,
];

/** Returns the types of the events that players never get, because the calendar has no run of them. */
export const typesWithoutRun = (planned: readonly Run[] = runs): readonly EnActivityType[] =>
  Object.values(EnActivityType).filter(
    (type): type is EnActivityType =>
      typeof type === 'number' && !UNUSED_TYPES.includes(type) && !planned.some((run) => run.type === type),
  );

/** Returns the days of the plan on which another "festival" or "game" can run. */
export const freeDays = (): readonly number[] =>
  Array.from({ length: plan.days }, (_, day) => day).filter((day) =>
    [0.25, 0.75].every((time) => countGames(day + time) < MAX_GAMES),
  );

const countGames = (moment: number): number =>
  runs.filter(({ lane, play: [from, to] }) => GAME_LANES.includes(lane) && from <= moment && moment < to).length;

export function checkCalendar(inspection: Inspection): void {
  if (new Set(runs.map(({ id }) => id)).size !== runs.length)
    inspection.report('events', 'two event runs have the same id');
  for (const run of runs) checkRun(run, inspection);
  for (let moment = 0.25; moment < plan.days; moment += 0.5) checkMoment(moment, inspection);
}

export function checkRun(run: Run, { rows, report }: Inspection): void {
  const where = `event ${run.id}`;
  const { show, play, param } = run;
  if (!EnActivityType[run.type]) report(where, `the game has no event type ${run.type}`);
  if (!plan.about[run.type]) report(where, `events.json has no description of type ${run.type} (about)`);
  if (!(play[0] < play[1])) report(where, 'ends before it starts (play)');
  if (show[0] > play[0] || show[1] < play[1]) report(where, 'can be played while its entrance is hidden');
  if (param.startsWith('@') && !runs.some(({ id }) => id === Number(param.slice(1))))
    report(where, `refers to ${param}, which is no event run`);
  const ids = {
    [EnActivityType.ACTIVITY_TYPE_MATCH_CARD]: rows('seasonCardGroups').map(({ matchId }) => matchId),
    [EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP]: rows('levelChallengePasss').map(({ id }) => id),
    [EnActivityType.ACTIVITY_TYPE_LOVER]: rows('vipareas').map(({ id }) => id),
  }[run.type];
  for (const each of run.params)
    if (ids && !ids.includes(each)) report(where, `param "${each}" must be one of ${[...new Set(ids)].join(', ')}`);
  if ([...run.name].length > MAX_NAME_LENGTH) report(where, `its name is longer than ${MAX_NAME_LENGTH} characters`);
  const beside = runs.filter((other) => other !== run && other.show[0] < show[1] && show[0] < other.show[1]);
  if (beside.some((other) => kindOf(other.type, other.param) === kindOf(run.type, param)))
    report(where, 'another event run of this kind is visible at the same time, but players see only one');
  if (run.type !== GIFT_EVENT) return;
  const [entrance, event] = param.split('-');
  if (beside.some((other) => other.type === GIFT_EVENT && other.param.startsWith(`${entrance}-`)))
    report(where, `other packs use the entrance ${entrance} at the same time`);
  if (!beside.some((other) => other.type === Number(event) && other.play[0] <= play[0]))
    report(where, `belongs to event ${event}, which is not running at its start`);
  if (!rows('threeLevelGifts').some(({ activityType }) => activityType === event))
    report(where, `"threeLevelGifts" has no row for event ${event}`);
}

function checkMoment(moment: number, { report }: Inspection): void {
  const day = `day ${Math.floor(moment)}`;
  const playing = runs.filter(({ play: [from, to] }) => from <= moment && moment < to);
  for (const each of ['pass', 'ranking', 'festival'])
    if (playing.filter(({ lane }) => lane === each).length > 1) report('events', `${day} has more than one "${each}"`);
  if (countGames(moment) > MAX_GAMES) report('events', `${day} has more than two festivals and games`);
  if (!playing.some(({ lane, level }) => GAME_LANES.includes(lane) && level <= USUAL_LEVEL))
    report('events', `${day} has no game for players of level ${USUAL_LEVEL}`);
  if (!playing.some(({ type }) => type === EnActivityType.ACTIVITY_TYPE_SIGN_IN))
    report('events', `${day} has no sign-in`);
}
