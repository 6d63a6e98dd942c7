/*
 * Answers the league requests of players: lists, group membership, regions and honours. Handlers
 * that depend on the week first get a copy of the account with the current week and work on that
 * copy. They store nothing themselves, but return the reply parts together with the account if it
 * has to be saved. A `Refusal` ends a request before an account is returned, so a refused request
 * changes nothing.
 */
import type { Message } from '@bufbuild/protobuf';
import { isRegionTime } from '#league/leagueMonday';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  EnRankType as List,
  type NcGetActivityRank,
  NcGetActivityRankGroupSchema,
  NcGetActivityRankSchema,
  type NcSelectActivityRankGroup,
  NcSelectActivityRankGroupSchema,
  type NcSelectRankTitle,
  NcSelectRankTitleSchema,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
  NsGetRankTitleSchema,
  NsSelectRankTitleSchema,
  RankEntrySchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import type { Rankings } from '../rank/Rankings';
import { entryOf, pageOf, rankings } from '../rank/requests';
import { chooseByEvent } from '../requests/chooseByEvent';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { WEEK } from './calendar';
import { thisWeek, withLeague, withoutHonours, withWeek } from './League';
import { noLeague } from './LeagueRecord';

/**
 * Typed as plain numbers, so that `includes` accepts any number that a client sends.
 */
const LIST_TYPES: readonly number[] = [List.RANK_TYPE_WEEK, List.RANK_TYPE_TOTAL, List.RANK_TYPE_REGION];
/** Value of `activityParam` for the list of the player's city instead of the province. */
const OF_CITY = '1';

const isIt = ({ league: all }: Rankings, activityId: string) => all.isLeague(activityId);

/**
 * Requests of the league. The first three are also used for other rankings, so `chooseByEvent` selects the handler by
 * the event.
 */
export const league: readonly HandlerRow[] = [
  chooseByEvent(isIt, handle(NcGetActivityRankSchema, getList), rankings),
  chooseByEvent(isIt, handle(NcGetActivityRankGroupSchema, getMembership), rankings),
  chooseByEvent(isIt, handle(NcSelectActivityRankGroupSchema, selectRegion), rankings),
  [EnMid.MID_NC_GET_RANK_TITLE, getHonours],
  [EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_TITLE, receiveHonours],
  handle(NcSelectRankTitleSchema, wearHonour),
];

function getList(request: Request<NcGetActivityRank>): HandlerResult {
  const { account, players, rankings } = request;
  const { league: all } = rankings;
  const { rankType: type, rankDay, pageRankId, pageCount, activityParam } = request.body;
  // `rankDay` counts weeks here, not days: 0 is the current week and -1 the previous one. Older
  // weeks are refused.
  const isList = LIST_TYPES.includes(type) && (rankDay === 0 || rankDay === -1);
  if (!isList || pageRankId < 0 || pageCount < 0)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `the league has no list ${type} of ${rankDay}`);
  // `account` stays unchanged beside `player`, because `answer` compares the two at the end.
  const player = all.withCurrentWeek(account);
  const list = { type, week: all.week + rankDay * WEEK, ofCity: activityParam === OF_CITY };
  // This is the whole list, not only the page, so the player's own place is known even if it is on
  // another page. The last argument is true only for the first page.
  const entrants = all.listFor(player, list, pageRankId === 0);
  // If the player is not in the list, this is -1, so `selfRank` becomes 0 and `selfValue` falls
  // back to 0.
  const place = entrants.findIndex(({ userId }) => userId === account.uid);
  // All players of a group have the same grade, so the grade of the requesting player is used for the whole list.
  const grade = type === List.RANK_TYPE_WEEK && player.league.weeks.find(({ start }) => start === list.week)?.grade;
  const reply = make(NsGetActivityRankSchema, {
    rankList: pageOf(entrants, request.body).map((entrant, i) => {
      // Simulated players have no account, so they get `noLeague` and their grade comes from their
      // points below.
      const { weeks, honours, worn } = players.find(entrant.userId)?.league ?? noLeague;
      // With `pageRankId` 250, the first entry gets place 251. The group's grade comes first, then
      // the grade for a simulated player's points, then the player's latest grade, and 1 for a
      // player without weeks.
      return make(RankEntrySchema, {
        ...entryOf(entrant, pageRankId + i + 1, request),
        weekRankGrade: grade || (entrant.rival ? all.gradeOf(entrant.rival.points) : (weeks.at(-1)?.grade ?? 1)),
        title: honours.find(({ rankTitleId }) => rankTitleId === worn),
      });
    }),
    selfRank: place + 1,
    selfValue: entrants[place]?.value ?? 0,
    ...(type === List.RANK_TYPE_TOTAL && rankDay < 0 && { peakLastRank: { value: entrants.at(-1)?.value ?? 0 } }),
  });
  return answer(account, player, reply);
}

function getMembership({ account, rankings: { league: all } }: Request): HandlerResult {
  const player = all.withCurrentWeek(account);
  const { provinceId, cityId, grade } = thisWeek(player);
  // The second to last week in the player's record. A player in the first week has none and gets
  // 0.
  const lastGrade = player.league.weeks.at(-2)?.grade ?? 0;
  return answer(account, player, make(NsGetActivityRankGroupSchema, { provinceId, cityId, grade, lastGrade }));
}

/**
 * Sets the player's region. A player without a region can choose one at any time. Changes are possible only if
 * `isRegionTime` is true.
 */
function selectRegion({ account, body, rankings, world }: Request<NcSelectActivityRankGroup>): HandlerResult {
  const { provinceId, cityId } = body;
  const { league: all } = rankings;
  // City 0 is valid only if `citiesOf` lists it for the province. This check comes first, so an
  // unknown region gives CODE_INVALID_PARAM at any time.
  if (!all.citiesOf(provinceId).includes(cityId))
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `there is no region ${provinceId}, ${cityId}`);
  const player = all.withCurrentWeek(account);
  const week = thisWeek(player);
  // Province 0 means that no region is chosen yet, so the first choice skips the check of the
  // time.
  if (week.provinceId && !isRegionTime(world.clock.now()))
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_JOIN, 'regions are changed on Mondays');
  // Only the current week gets the new region. Earlier weeks keep the region in which they were
  // played.
  return { parts: [], account: withWeek(player, { ...week, provinceId, cityId }) };
}

function getHonours({ account }: Request): HandlerResult {
  return { parts: [make(NsGetRankTitleSchema, { selfTitles: [...account.league.honours] })] };
}

/** Removes the results that tell the player about new honours, because the player has seen them. The honours stay. */
function receiveHonours({ account }: Request): HandlerResult {
  // Repeating the request is harmless, because there is nothing left to remove.
  return { parts: [], account: { ...account, settlements: withoutHonours(account) } };
}

function wearHonour({ account, body: { rankTitleId } }: Request<NcSelectRankTitle>): HandlerResult {
  if (!account.league.honours.some((each) => each.rankTitleId === rankTitleId))
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${account.uid} has no honour "${rankTitleId}"`);
  const part = make(NsSelectRankTitleSchema, { rankTitleId });
  // Only the id is stored. `getList` looks it up in the player's honours whenever it builds an
  // entry.
  return { parts: [part], account: withLeague(account, { worn: rankTitleId }) };
}

/**
 * Returns the account only if it is a different object. This saves a write for plain reads, but
 * relies on `withCurrentWeek` returning the same object when nothing changed, and on changes being
 * made in copies.
 */
const answer = (before: Account, after: Account, part: Message): HandlerResult => ({
  parts: [part],
  ...(after !== before && { account: after }),
});
