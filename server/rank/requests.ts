/*
 * Answers the game's requests about rankings: pages of a list, the player's groups, the number of
 * groups, and the choice of a group. Each handler first looks up the event run by its id and
 * refuses unknown ones, then mostly asks `Rankings` for the player's own state in that run. Lists
 * come back as entrants with bare scores, which are cut to a page and then given names and looks
 * from either the simulated player or the real account. Only choosing a group returns a changed
 * account; the other handlers return just a message.
 */
import { dayNumber } from '#framework/time/GameDate';
import { gardenOf, tierOf } from '#rank/leaderboard/gardens';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type DecorateData,
  EnRankType as List,
  type NcDefaultActivityRankGroup,
  NcDefaultActivityRankGroupSchema,
  type NcGetActivityRank,
  type NcGetActivityRankGroup,
  type NcGetActivityRankGroupMax,
  NcGetActivityRankGroupMaxSchema,
  NcGetActivityRankGroupSchema,
  NcGetActivityRankSchema,
  type NcSelectActivityRankGroup,
  NcSelectActivityRankGroupSchema,
  NsDefaultActivityRankGroupSchema,
  NsGetActivityRankGroupMaxSchema,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
  type RankEntry,
  RankEntrySchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { nameOf } from '../accounts/nameOf';
import { Refusal } from '../Refusal';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { readPart } from '../save/readPart';
import { type Entrant, GROUP_COUNT } from './Rankings';
import type { EventRun } from './RankRun';
import { rankedEvents } from './rankedEvents';

/**
 * The handlers are function declarations, so they can be used above their definition. The
 * constants below are read only when a request arrives.
 */
export const rankings = [
  handle(NcGetActivityRankSchema, getList),
  handle(NcGetActivityRankGroupSchema, getGroups),
  handle(NcGetActivityRankGroupMaxSchema, countGroups),
  handle(NcSelectActivityRankGroupSchema, selectGroup),
  handle(NcDefaultActivityRankGroupSchema, proposeGarden),
];

/**
 * Also the length for a request that names none: both 0 and 1000 give 250 entries.
 */
const MAX_PAGE_LENGTH = 250;
/**
 * The level comes from the player's save, so it is capped before others see it: 350 is shown as
 * 200.
 */
const MAX_SHOWN_LEVEL = 200;
const { RANK_TYPE_DAY, RANK_TYPE_GROUP, RANK_TYPE_TOTAL, RANK_TYPE_PASS } = List;
/**
 * Typed as plain numbers, so that `includes` can test any number that a request contains.
 */
const LIST_TYPES: readonly number[] = [RANK_TYPE_DAY, RANK_TYPE_GROUP, RANK_TYPE_TOTAL, RANK_TYPE_PASS];

/**
 * Never returns undefined, so callers can go on without a check of their own.
 */
function eventRunOf({ rankings: all }: Request, activityId: string): EventRun {
  const eventRun = all.eventRunOf(activityId);
  if (!eventRun) throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_FOUND, `no ranked event "${activityId}" is listed`);
  return eventRun;
}

function getList(request: Request<NcGetActivityRank>): HandlerResult {
  const { account, body, rankings: all, tables, world } = request;
  const { activityId, rankType, rankDay, pageRankId, pageCount } = body;
  // Only today (0) and yesterday (-1) can be asked for.
  const isList = LIST_TYPES.includes(rankType) && (rankDay === 0 || rankDay === -1);
  // A negative index must not reach `slice`, which would count it from the end of the list.
  if (!isList || pageRankId < 0 || pageCount < 0)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `no list ${rankType} of day ${rankDay} from ${pageRankId}`);
  const eventRun = eventRunOf(request, activityId);
  const run = all.runOf(account, eventRun);
  const isByLevel = rankType === RANK_TYPE_PASS;
  // The level list has the same players in the same order as the total list. Only the values shown
  // differ.
  const type = isByLevel ? RANK_TYPE_TOTAL : rankType;
  const list = { type, day: dayNumber(world.clock.now()) + rankDay };
  // Outside the level list the left side is false, so the score itself is shown.
  const shown = (score: number) => (isByLevel && rankedEvents.get(eventRun.type)?.levelAt(tables, score)) || score;
  // The last argument is true only for the first page. Later pages have to continue the list that
  // the first one began, even if scores change in between.
  const entrants = all.listFor(account, run, list, pageRankId === 0);
  // -1 if the player is not listed. This gives rank 0 below, and a value of 0 because no entrant
  // has that index.
  const place = entrants.findIndex(({ userId }) => userId === account.uid);
  // Ranks continue across pages: the first entry of a page that starts at index 250 has rank 251.
  const rankList = pageOf(entrants, body).map((entrant, i) =>
    entryOf({ ...entrant, value: shown(entrant.value) }, pageRankId + i + 1, request),
  );
  // Taken from the whole list, so it is right even if the player is not on the requested page.
  const selfValue = shown(entrants[place]?.value ?? 0);
  return { parts: [make(NsGetActivityRankSchema, { rankList, selfRank: place + 1, selfValue })] };
}

/**
 * Returns one page of a list. `pageRankId` is the index of its first entry. `pageCount` is its length, or 0 for the
 * largest possible page.
 */
export const pageOf = (
  entrants: readonly Entrant[],
  { pageRankId, pageCount }: Pick<NcGetActivityRank, 'pageRankId' | 'pageCount'>,
): readonly Entrant[] =>
  entrants.slice(pageRankId, pageRankId + Math.min(pageCount || MAX_PAGE_LENGTH, MAX_PAGE_LENGTH));

/**
 * A simulated player brings a name, avatar and level along. A real one is looked up by id, so the
 * entry shows the account as it is now, not as it was when the score was made.
 */
export function entryOf({ userId, value, rival }: Entrant, rankId: number, { players, world }: Request): RankEntry {
  const player = rival ? undefined : players.find(userId);
  const looks = player && appearanceOf(player, world.clock.now());
  const { nickName, systemAvatar, level } = rival ?? {};
  return make(RankEntrySchema, { rankId, userId, value, ...(looks ?? { nickName, systemAvatar, level }) });
}

/**
 * The name follows from the account's id, not from the save. A save without a level counts as
 * level 1.
 */
export function nameAndLevelOf({ uid, save }: Account) {
  const { level = 1 } = readPart(save.parts, 'playerData');
  return { nickName: nameOf(uid), level: Math.min(level, MAX_SHOWN_LEVEL) };
}

/** Returns an empty text for an invalid id, because the id comes from a player's save and is sent to others. */
const validId = (id = ''): string => (/^[\w-]{1,40}$/.test(id) ? id : '');

/**
 * Returns the player's name, level, avatar, frame and name card as others see them. Expired frames and cards are left
 * out.
 */
function appearanceOf(account: Account, now: number) {
  const { parts } = account.save;
  const worn = readPart(parts, 'decorateInfo');
  const { decorateList } = readPart(parts, 'resourceData');
  // A negative end time means that the item does not expire. 0, a missing time and the current
  // second count as expired.
  const isLeft = ({ endTime = 0 }: DecorateData) => endTime < 0 || endTime > now;
  const owned = decorateList.filter(isLeft).map(({ id }) => id);
  // A save can name a frame that it does not own or that has run out, so the id must also be among
  // the items left.
  const shown = (id = '') => (owned.includes(id) ? validId(id) : '');
  return {
    ...nameAndLevelOf(account),
    systemAvatar: validId(worn.avatarId),
    avatarBox: shown(worn.avatarBoxId),
    businessCard: shown(worn.businessCardId),
  };
}

function getGroups(request: Request<NcGetActivityRankGroup>): HandlerResult {
  const { account, body, rankings: all } = request;
  const { dayGroup, group, hasChosen } = all.runOf(account, eventRunOf(request, body.activityId));
  const groups = { dayRankGroup: dayGroup, groupRankGroup: group };
  const garden = { totalRankGroup: tierOf(nameAndLevelOf(account).level ?? 1), totalRankSubgroup: gardenOf(group) };
  // Spreading `false` adds nothing, so the garden fields keep their default of 0 until a group is
  // chosen.
  return { parts: [make(NsGetActivityRankGroupSchema, { ...groups, ...(hasChosen && garden) })] };
}

/**
 * Derives the proposal from the group that the player already has. Nothing is stored, so asking
 * does not count as choosing.
 */
function proposeGarden(request: Request<NcDefaultActivityRankGroup>): HandlerResult {
  const { account, body, rankings: all } = request;
  const { group } = all.runOf(account, eventRunOf(request, body.activityId));
  return { parts: [make(NsDefaultActivityRankGroupSchema, { group: gardenOf(group) })] };
}

function countGroups(request: Request<NcGetActivityRankGroupMax>): HandlerResult {
  // Called only for its refusal: the number of groups is the same for every event run.
  eventRunOf(request, request.body.activityId);
  return { parts: [make(NsGetActivityRankGroupMaxSchema, { groupMax: GROUP_COUNT })] };
}

/** Sets the player's group, once in an event run. */
function selectGroup(request: Request<NcSelectActivityRankGroup>): HandlerResult {
  const { account, rankings: all } = request;
  const { activityId, group } = request.body;
  const eventRun = eventRunOf(request, activityId);
  if (!all.isRunning(eventRun)) throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `${activityId} does not run now`);
  // Both ends are valid. The negated form also refuses NaN, for which each comparison is false.
  if (!(group >= 1 && group <= GROUP_COUNT))
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `there is no group ${group}`);
  const run = all.runOf(account, eventRun);
  if (run.hasChosen) throw new Refusal(EnErrorCode.CODE_ACTIVITY_JOIN, `group ${run.group} was chosen before`);
  // Keeps the rest of the player's run and sets `hasChosen` together with the group, which makes
  // the check above refuse the next choice.
  return { parts: [], account: all.withRun(account, { ...run, group, hasChosen: true }) };
}
