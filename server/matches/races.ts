/*
 * Lets a player join numbered races one after the other, ask whether the room of a race is open,
 * and claim its prize. `levelIn` derives the current race from the last seat, the claims and the
 * uploaded save. Both joining and the level request rely on it, so the number that the game is
 * told is also one that it may join.
 */
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcJoinFiveGroupRank,
  NcJoinFiveGroupRankSchema,
  type NcReceiveFiveGroupRankReward,
  NcReceiveFiveGroupRankRewardSchema,
  type NcSearchFiveGroup,
  type NcSearchFiveGroupLevel,
  NcSearchFiveGroupLevelSchema,
  NcSearchFiveGroupSchema,
  NsReceiveFiveGroupRankRewardSchema,
  NsSearchFiveGroupLevelSchema,
  NsSearchFiveGroupSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { claimOf, type MatchRun, runOf } from './MatchRun';
import { matchedEvents } from './matchedEvents';

/** Requests of the races with five players. The server checks the level that the game sends. */
export const races: readonly HandlerRow[] = [
  handle(NcJoinFiveGroupRankSchema, join),
  handle(NcSearchFiveGroupSchema, search),
  handle(NcSearchFiveGroupLevelSchema, showLevel),
  handle(NcReceiveFiveGroupRankRewardSchema, claim),
];

function join({
  account,
  body: { activityId, level },
  rankings: { matches },
}: Request<NcJoinFiveGroupRank>): HandlerResult {
  const run = matches.openRunOf(account, activityId);
  const last = run.seats.at(-1);
  // Lets the player join the next race as soon as the last one has a place, even before its prize
  // is claimed. After race 2 with a place, level 3 is accepted and level 4 is not. Without a seat
  // this is false, which leaves level 1.
  const isNext = last?.place !== undefined && level === last.match + 1;
  if (level !== levelIn(account, run) && !isNext)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${account.uid} cannot join race ${level} of ${activityId}`);
  return { parts: [], account: matches.withSeat(account, run, level) };
}

function search({
  account,
  body: { activityId, level },
  rankings: { matches },
}: Request<NcSearchFiveGroup>): HandlerResult {
  // Looks through all seats, not just the last, so an earlier race can be asked for too.
  const seat = runOf(account, activityId)?.seats.find(({ match }) => match === level);
  if (!seat)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${account.uid} is in no race ${level} of ${activityId}`);
  return { parts: [make(NsSearchFiveGroupSchema, { state: matches.rooms.isOpen(seat) ? 1 : 0 })] };
}

function showLevel({ account, body: { activityId } }: Request<NcSearchFiveGroupLevel>): HandlerResult {
  // A player without a run is not refused here, but gets level 1.
  return { parts: [make(NsSearchFiveGroupLevelSchema, { level: levelIn(account, runOf(account, activityId)) })] };
}

function claim({ account, body, rankings: { matches } }: Request<NcReceiveFiveGroupRankReward>): HandlerResult {
  const { account: granted, change } = matches.claimReward(account, body.activityId, body.level);
  return { parts: [make(NsReceiveFiveGroupRankRewardSchema, { change })], account: granted };
}

/**
 * Number of the player's current race. A race ends when the player has claimed its prize, or when the uploaded save
 * contains the next race.
 */
function levelIn(account: Account, run: MatchRun | undefined): number {
  const last = run?.seats.at(-1);
  if (!run || !last) return 1;
  const saved = matchedEvents.get(run.type)?.scoreIn(account.save.parts, run.activityId);
  // The save counts only if the last race has a place and the saved race is exactly the next one.
  // With last race 2, a saved 3 gives 3, but a saved 4 leaves 2 until the prize is claimed.
  const hasMovedOn = last.place !== undefined && saved?.match === last.match + 1;
  return hasMovedOn || isGranted(account, claimOf(run, last)) ? last.match + 1 : last.match;
}
