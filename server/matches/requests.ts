/*
 * Gathers the request handlers of the match events into one list, and answers the request for the
 * player list of a match. That request is shared with the league, so the event in it decides which
 * of the two handlers runs.
 */
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type NcGetActivityRank, NcGetActivityRankSchema, NsGetActivityRankSchema } from '#schema/pb';
import { league } from '../league/requests';
import { Refusal } from '../Refusal';
import { chooseByEvent } from '../requests/chooseByEvent';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { candyTowns } from './candyTowns';
import { fireflies } from './fireflies';
import { listOf } from './listOf';
import { runOf } from './MatchRun';
import { pots } from './pots';
import { races } from './races';
import { skyNotes } from './skyNotes';
import { trips } from './trips';

/**
 * The shared rank request has one row here, with `league` for events without matches. The other
 * rows are added as they are.
 */
export const matches: readonly HandlerRow[] = [
  chooseByEvent(
    ({ matches: all }, activityId) => all.hasMatches(activityId),
    handle(NcGetActivityRankSchema, getList),
    league,
  ),
  ...races,
  ...skyNotes,
  ...candyTowns,
  ...fireflies,
  ...pots,
  ...trips,
];

/**
 * Lists the players of the match with the number `activityParam`. If it is empty, lists the players of the last match
 * that the player has joined.
 */
function getList(request: Request<NcGetActivityRank>): HandlerResult {
  const { account, rankings } = request;
  const { activityId, activityParam } = request.body;
  const { matches: all } = rankings;
  const run = runOf(account, activityId);
  // Searches from the end, so an empty parameter finds the newest seat. Otherwise the number is
  // compared as text.
  const seat = run?.seats.findLast(({ match }) => activityParam === '' || activityParam === String(match));
  if (!run || !seat || !all.rooms.isOpen(seat)) {
    // '0' is a non-empty string and thus counts as a given number: an unknown match 0 is an
    // invalid parameter, not a missing join.
    const code = activityParam ? EnErrorCode.CODE_INVALID_PARAM : EnErrorCode.CODE_ACTIVITY_NOT_JOIN;
    throw new Refusal(code, `${account.uid} plays no match ${activityParam} of ${activityId}`);
  }
  const rankList = listOf(all.rooms.standings(account, run, seat), request);
  return { parts: [make(NsGetActivityRankSchema, { rankList })] };
}
