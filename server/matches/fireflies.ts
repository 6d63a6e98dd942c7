/*
 * Answers the four requests of a team match: joining, waiting for the room to open, looking at
 * both teams and claiming the prize. The current match is not stored but counted from the claimed
 * seats of the run, so a granted claim moves the player on to a number that has no seat until the
 * next join. Looking and claiming first bring the scores up to date and then work on that updated
 * account, which they hand back in the result.
 */
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  FireflyForestRankSchema,
  type NcJoinFireflyForest,
  NcJoinFireflyForestSchema,
  type NcReceiveFireflyForestReward,
  NcReceiveFireflyForestRewardSchema,
  type NcSearchFireflyForestData,
  NcSearchFireflyForestDataSchema,
  type NcSearchFireflyForestMatch,
  NcSearchFireflyForestMatchSchema,
  NsJoinFireflyForestSchema,
  NsReceiveFireflyForestRewardSchema,
  NsSearchFireflyForestDataSchema,
  NsSearchFireflyForestMatchSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { fireflyTeams, nextStage, teamReward, teamsOf } from './fireflyTeams';
import { listOf } from './listOf';
import { claimOf, type MatchRun, runOf, type Seat, stageOfSeat } from './MatchRun';

/**
 * Requests of the firefly event. A player can join the next match only when the claim for the last match cannot be
 * undone any more.
 */
export const fireflies: readonly HandlerRow[] = [
  handle(NcJoinFireflyForestSchema, join),
  handle(NcSearchFireflyForestMatchSchema, search),
  handle(NcSearchFireflyForestDataSchema, showTeams),
  handle(NcReceiveFireflyForestRewardSchema, claim),
];

/**
 * Number of matches whose claim cannot be undone any more. The current match has the same number, because the first
 * match has the number 0.
 */
const countConfirmedMatches = (account: Account, run: MatchRun | undefined): number =>
  run?.seats.filter((seat) => isGranted(account, claimOf(run, seat))).length ?? 0;

function join({
  account,
  body: { activityId },
  rankings: { matches },
  tables,
}: Request<NcJoinFireflyForest>): HandlerResult {
  // From here on `run` exists, even if the player has not played in this event before.
  const run = matches.openRunOf(account, activityId);
  const match = countConfirmedMatches(account, run);
  const last = run.seats.at(-1);
  const seat = run.seats.find((each) => each.match === match);
  // Joining again keeps the level of the existing seat. Otherwise the level follows from the last
  // match and the player's own score in it: 45 fireflies on level 1 lead to level 2, none to level
  // 1 again. The first match is on level 1.
  const level = seat ? stageOfSeat(seat) : last ? nextStage(tables, stageOfSeat(last), last.score) : 1;
  return { parts: [make(NsJoinFireflyForestSchema, { level })], account: matches.withSeat(account, run, match, level) };
}

/**
 * Finds the current match or refuses. After the claim for match 0 the count is 1, and without a
 * seat numbered 1 the player has to join first.
 */
function seatOf(account: Account, activityId: string): { readonly run: MatchRun; readonly seat: Seat } {
  const run = runOf(account, activityId);
  const match = countConfirmedMatches(account, run);
  const seat = run?.seats.find((each) => each.match === match);
  if (!run || !seat)
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_JOIN, `${account.uid} is in no match ${match} of ${activityId}`);
  return { run, seat };
}

function search(request: Request<NcSearchFireflyForestMatch>): HandlerResult {
  const { account, body, rankings, tables } = request;
  const { seat } = seatOf(account, body.activityId);
  const state = rankings.matches.rooms.isOpen(seat) ? 1 : 0;
  // The goal depends only on the level, so it can be told before the room is open.
  const targetScore = fireflyTeams.goal(tables, stageOfSeat(seat));
  return { parts: [make(NsSearchFireflyForestMatchSchema, { state, targetScore })] };
}

function showTeams(request: Request<NcSearchFireflyForestData>): HandlerResult {
  const { body, rankings, tables } = request;
  const { rooms } = rankings.matches;
  // Stores the result if the match has ended meanwhile.
  const account = rankings.matches.withNewScores(request.account);
  // Must read the updated account, since the seat in `request.account` may still have the old
  // score.
  const { run, seat } = seatOf(account, body.activityId);
  // Without standings both teams are sent as empty lists, but goal, level and reward are still
  // filled in.
  const standings = body.needRankInfo && rooms.isOpen(seat) ? rooms.standings(account, run, seat) : [];
  const { own, other } = teamsOf(standings, account.uid);
  // 0 if the player is not in the list, which is why the reward below is looked up with at least
  // place 1.
  const place = own.findIndex(({ userId }) => userId === account.uid) + 1;
  const level = stageOfSeat(seat);
  const teamList = (team: typeof own) => make(FireflyForestRankSchema, { list: [...listOf(team, request)] });
  // The reward shown here uses the player's present place within the own team, whereas `claim`
  // uses the place stored in the seat.
  const response = {
    ...teamReward(tables, level, Math.max(1, place), seat.score),
    selfRank: teamList(own),
    enemyRank: teamList(other),
    targetScore: fireflyTeams.goal(tables, level),
    level,
  };
  return { parts: [make(NsSearchFireflyForestDataSchema, response)], account };
}

function claim({ account, body, rankings, tables }: Request<NcReceiveFireflyForestReward>): HandlerResult {
  const { matches } = rankings;
  // Has to come first: the save that arrives with the claim may contain the firefly that decides
  // the match.
  const updatedAccount = matches.withNewScores(account);
  const run = runOf(updatedAccount, body.activityId);
  // Takes the last seat instead of calling `seatOf`, which would skip a claimed match and report
  // that the player has not joined. This way a second claim gets its own error code.
  const seat = run?.seats.at(-1);
  // A seat without a place belongs to an undecided match, for example at 44 of 45 fireflies. Rank
  // and result stated in the request are not read.
  if (!run || !seat?.place || isGranted(updatedAccount, claimOf(run, seat))) {
    const code = run && seat?.place ? EnErrorCode.CODE_GOT_REWARD : EnErrorCode.CODE_INVALID_REWARD;
    throw new Refusal(code, `${account.uid} has no prize in ${body.activityId}`);
  }
  const reward = teamReward(tables, stageOfSeat(seat), seat.place, seat.score);
  // A lost match without a reward is marked as claimed, so that the player can start the next one.
  if (!reward.groupReward && !reward.rankReward) {
    // Builds a new account instead of changing the old one. The added entry makes the match count
    // as claimed, so a second claim is refused.
    const over = { ...updatedAccount, claimed: [...updatedAccount.claimed, claimOf(run, seat)] };
    return { parts: [make(NsReceiveFireflyForestRewardSchema, reward)], account: over };
  }
  const { account: granted, change } = matches.claimReward(updatedAccount, body.activityId, seat.match);
  return { parts: [make(NsReceiveFireflyForestRewardSchema, { ...reward, change })], account: granted };
}
