/*
 * Answers the requests of the dice trip from the seats that an account holds in an event run.
 * Joining appends a seat with the next match number, and the other requests work on the last seat.
 * Whether a prize was claimed is not stored in the seat but looked up among the grants of the
 * account, and this decides if the player may join again. Handlers change nothing in place: they
 * return the new account along with the parts of the reply.
 */
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcJoinRichMan,
  NcJoinRichManSchema,
  type NcReceiveRichManReward,
  NcReceiveRichManRewardSchema,
  type NcSearchRichMan,
  type NcSearchRichManData,
  NcSearchRichManDataSchema,
  NcSearchRichManSchema,
  NsReceiveRichManRewardSchema,
  NsSearchRichManDataSchema,
  NsSearchRichManSchema,
  EnActivityMatchType as State,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { mapOf, stageOf } from './diceTrip';
import { claimOf, runOf, type Seat } from './MatchRun';

/**
 * Requests of the dice trip. The server counts the matches. A player can join the next match after claiming the prize
 * of the last one.
 */
export const trips: readonly HandlerRow[] = [
  handle(NcJoinRichManSchema, join),
  handle(NcSearchRichManSchema, search),
  handle(NcSearchRichManDataSchema, showMap),
  handle(NcReceiveRichManRewardSchema, claim),
];

function join({ account, body: { activityId }, rankings: { matches } }: Request<NcJoinRichMan>): HandlerResult {
  // The run is looked up before the seat, so a player who joins after the end of the event is told
  // so.
  const run = matches.openRunOf(account, activityId);
  if (seatIn(account, activityId))
    throw new Refusal(Code.CODE_ACTIVITY_JOIN, `${account.uid} has a match in ${activityId} already`);
  // Match numbers count up from 1 within a run: without seats the result is 0 + 1 = 1, after match
  // 3 it is 4. Seats with claimed prizes must stay in the list for this.
  return { parts: [], account: matches.withSeat(account, run, (run.seats.at(-1)?.match ?? 0) + 1) };
}

function search({ account, body: { activityId }, rankings: { matches } }: Request<NcSearchRichMan>): HandlerResult {
  const seat = seatIn(account, activityId);
  // Without a seat this is undefined and the state chosen from it is not used, because the reply
  // then says NONE.
  const found = seat && matches.rooms.isOpen(seat);
  const state = found ? State.ACTIVITY_MATCH_TYPE_SUCCESS : State.ACTIVITY_MATCH_TYPE_MATCH;
  return { parts: [make(NsSearchRichManSchema, { state: seat ? state : State.ACTIVITY_MATCH_TYPE_NONE })] };
}

function showMap({ account, body: { activityId }, tables }: Request<NcSearchRichManData>): HandlerResult {
  const { match } = seatOf(account, activityId);
  // The map and the goal depend on the match number alone. If the tables have no stage for it, the
  // reply has the goal 0 and no prizes.
  const { target = 0, rankGift = [] } = stageOf(tables, match) ?? {};
  const config = { target, rankGift: [...rankGift] };
  return { parts: [make(NsSearchRichManDataSchema, { mapId: mapOf(tables, match), config })] };
}

function claim({
  account,
  body: { activityId },
  rankings: { matches },
}: Request<NcReceiveRichManReward>): HandlerResult {
  // The save with the last points can arrive together with the claim. Without this step the seat
  // would have no place yet, and a player who has just reached the goal would be refused.
  const updatedAccount = matches.withNewScores(account);
  // Does not use `seatIn`, which hides a match whose prize was claimed. Such a match must get as
  // far as `claimReward`, so that a repeated claim is not answered with "not joined".
  const last = runOf(updatedAccount, activityId)?.seats.at(-1);
  if (!last) throw new Refusal(Code.CODE_ACTIVITY_NOT_JOIN, `${account.uid} has no match in ${activityId}`);
  if (last.place === undefined)
    throw new Refusal(Code.CODE_ACTIVITY_NOT_ARRIVE, `${account.uid} has not reached the goal of match ${last.match}`);
  // The match comes from the account. The `rank` in the request is ignored, so a player cannot
  // choose a better prize.
  const { account: granted, change } = matches.claimReward(updatedAccount, activityId, last.match);
  return { parts: [make(NsReceiveRichManRewardSchema, { change })], account: granted };
}

/** The last match that the player has joined. undefined if there is none, or if its prize was claimed. */
function seatIn(account: Account, activityId: string): Seat | undefined {
  const run = runOf(account, activityId);
  const last = run?.seats.at(-1);
  return run && last && !isGranted(account, claimOf(run, last)) ? last : undefined;
}

/**
 * Like `seatIn`, but refuses the request if there is no match to show.
 */
function seatOf(account: Account, activityId: string): Seat {
  const seat = seatIn(account, activityId);
  if (!seat) throw new Refusal(Code.CODE_ACTIVITY_NOT_JOIN, `${account.uid} has no match in ${activityId}`);
  return seat;
}
