import { EnActivityType } from '#schema/generated/enums_pb';
import { GIFTS, kindOf, plan, type Run, runs } from '../calendar';
import type { Inspection } from './Inspection';

/** Maximum number of characters in the name of an event. */
const NAME = 8;
/** Player level from which most events are open. */
const LEVEL = 10;

export function checkCalendar(inspection: Inspection): void {
  if (new Set(runs.map(({ id }) => id)).size !== runs.length)
    inspection.bad('events', 'a run has the id of another one');
  for (const run of runs) checkRun(run, inspection);
  for (let moment = 0.25; moment < plan.days; moment += 0.5) checkMoment(moment, inspection);
}

function checkRun(run: Run, { rows, bad }: Inspection): void {
  const where = `event ${run.id}`;
  const { show, play, param } = run;
  if (show[0] > play[0] || show[1] < play[1]) bad(where, 'is played while it does not show');
  if (param.startsWith('@') && !runs.some(({ id }) => id === Number(param.slice(1)))) bad(where, `no run ${param}`);
  if ([...run.name].length > NAME) bad(where, `its name is longer than ${NAME} characters`);
  const beside = runs.filter((other) => other !== run && other.show[0] < show[1] && show[0] < other.show[1]);
  if (beside.some((other) => kindOf(other.type, other.param) === kindOf(run.type, param)))
    bad(where, 'another run of this kind shows at the same time, and players see only one');
  if (run.type !== GIFTS) return;
  const [entrance, event] = param.split('-');
  if (beside.some((other) => other.type === GIFTS && other.param.startsWith(`${entrance}-`)))
    bad(where, `other gifts use the entrance ${entrance} at the same time`);
  if (!beside.some((other) => other.type === Number(event) && other.play[0] <= play[0]))
    bad(where, `event ${event}, which it follows, is not there when it begins`);
  if (!rows('threeLevelGifts').some(({ activityType }) => activityType === event))
    bad(where, `"threeLevelGifts" sells nothing beside event ${event}`);
}

function checkMoment(moment: number, { bad }: Inspection): void {
  const day = `day ${Math.floor(moment)}`;
  const playing = runs.filter(({ play: [from, to] }) => from <= moment && moment < to);
  const count = (...lanes: readonly string[]) => playing.filter(({ lane }) => lanes.includes(lane)).length;
  // A "festival" changes the look of the board, so there can be only one at a time.
  for (const lane of ['pass', 'ranking', 'festival'])
    if (count(lane) > 1) bad('events', `${day} has more than one "${lane}"`);
  if (count('festival', 'game') > 2) bad('events', `${day} has more than two games`);
  if (!playing.some(({ lane, level }) => ['festival', 'game'].includes(lane) && level <= LEVEL))
    bad('events', `${day} has no game for players of level ${LEVEL}`);
  if (!playing.some(({ type }) => type === EnActivityType.ACTIVITY_TYPE_SIGN_IN))
    bad('events', `${day} has no sign-in`);
}
