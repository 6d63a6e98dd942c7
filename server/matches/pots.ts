/*
 * Serves the requests of a player who breaks pots together with others, round after round. Joining
 * takes a seat in the round that `roundFor` computes. The search, pot and hit requests then go
 * through `currentRound`, which picks the last seat and refuses if its prize was claimed.
 * `stateOf` turns the standings of that seat's room into the list and the remaining hits. Claiming
 * the prize closes the round, so the player has to join again before the next pot can be shown.
 */
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type NcHalloweenHitPinata,
  NcHalloweenHitPinataSchema,
  type NcHalloweenSearchPinata,
  NcHalloweenSearchPinataSchema,
  type NcJoinHalloween,
  NcJoinHalloweenSchema,
  type NcReceiveHalloweenReward,
  NcReceiveHalloweenRewardSchema,
  type NcSearchHalloween,
  NcSearchHalloweenSchema,
  NsHalloweenHitPinataSchema,
  NsHalloweenSearchPinataSchema,
  NsReceiveHalloweenRewardSchema,
  NsSearchHalloweenSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { listOf } from './listOf';
import { claimOf, eventOf, type MatchRun, runOf, type Seat } from './MatchRun';
import { pot, rewardBundlesOf } from './pot';

/** Requests of the pot event. The server decides which round is the current one. */
export const pots: readonly HandlerRow[] = [
  handle(NcJoinHalloweenSchema, join),
  handle(NcSearchHalloweenSchema, search),
  handle(NcHalloweenSearchPinataSchema, showPot),
  handle(NcHalloweenHitPinataSchema, hit),
  handle(NcReceiveHalloweenRewardSchema, claim),
];

function join({ account, body, rankings: { matches } }: Request<NcJoinHalloween>): HandlerResult {
  const run = matches.openRunOf(account, body.activityId);
  return { parts: [], account: matches.withSeat(account, run, roundFor(account, run)) };
}

function search({ account, body, rankings: { matches } }: Request<NcSearchHalloween>): HandlerResult {
  // Throws if the player has not joined, or has claimed the last pot and not joined again.
  const { seat } = currentRound(account, body.activityId);
  return { parts: [make(NsSearchHalloweenSchema, { state: matches.rooms.isOpen(seat) ? 1 : 0 })] };
}

function showPot(request: Request<NcHalloweenSearchPinata>): HandlerResult {
  const { account, body, tables } = request;
  const { run, seat } = currentRound(account, body.activityId);
  const maxCount = eventOf(run).goal(tables, seat.match);
  const rewards = rewardBundlesOf(tables, seat.match, seat.room);
  // `maxCount` stays the full goal of the round, while `stateOf` adds `remainCount`, which shrinks
  // with the hits.
  const pinata = { joinCnt: seat.match, maxCount, ...rewards, ...stateOf(request, run, seat) };
  return { parts: [make(NsHalloweenSearchPinataSchema, pinata)] };
}

/**
 * Counts the hits in the uploaded save. Returns how many hits are still needed, and the list of players if the game has
 * asked for it.
 */
function hit(request: Request<NcHalloweenHitPinata>): HandlerResult {
  const { activityId, isRankInfo } = request.body;
  // Scores come first, so that hits in the latest save already count in this answer.
  const account = request.rankings.matches.withNewScores(request.account);
  const { run, seat } = currentRound(account, activityId);
  // `stateOf` reads the account from the request, so the request is copied with the updated
  // account. The old one would give outdated standings.
  const { list, remainCount } = stateOf({ ...request, account }, run, seat);
  return { parts: [make(NsHalloweenHitPinataSchema, { list: isRankInfo ? list : [], remainCount })], account };
}

function claim({
  account,
  body: { activityId },
  rankings: { matches },
}: Request<NcReceiveHalloweenReward>): HandlerResult {
  // Takes the last seat without `currentRound`, so a repeated claim also reaches `claimReward`.
  // Without a seat, the round is 0.
  const round = runOf(account, activityId)?.seats.at(-1)?.match ?? 0;
  const { account: granted, change } = matches.claimReward(account, activityId, round);
  return { parts: [make(NsReceiveHalloweenRewardSchema, { change })], account: granted };
}

/** Number of the player's current round. A new round starts after the prize was claimed. Round 0 is the tutorial. */
function roundFor(account: Account, run: MatchRun): number {
  const last = run.seats.at(-1);
  // With last round 2, this gives 3 once its prize is claimed, and 2 before, so joining again
  // cannot skip a pot.
  if (last) return isGranted(account, claimOf(run, last)) ? last.match + 1 : last.match;
  const hasPlayedBefore = account.matches.some(
    ({ type, activityId }) => type === run.type && activityId !== run.activityId,
  );
  // The condition covers both sides of `||`. A saved round 3 therefore gives 1, not 3, and a saved
  // round 0 gives 0.
  return hasPlayedBefore || pot.scoreIn(account.save.parts, run.activityId)?.match ? 1 : 0;
}

function currentRound(account: Account, activityId: string): { readonly run: MatchRun; readonly seat: Seat } {
  const run = runOf(account, activityId);
  const seat = run?.seats.at(-1);
  if (run && seat && !isGranted(account, claimOf(run, seat))) return { run, seat };
  throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_JOIN, `${account.uid} has no unfinished pot in ${activityId}`);
}

function stateOf(request: Request, run: MatchRun, seat: Seat) {
  const { account, rankings, tables } = request;
  const { rooms } = rankings.matches;
  // Before the room opens nobody has hits, so the list is empty and the whole goal remains.
  const standings = rooms.isOpen(seat) ? rooms.standings(account, run, seat) : [];
  // The pot is shared, so the hits of all players in the standings are added: 120, 50 and 30 hits
  // on a goal of 300 leave 100.
  const hits = standings.reduce((sum, { value }) => sum + value, 0);
  return { list: listOf(standings, request), remainCount: eventOf(run).goal(tables, seat.match) - hits };
}
