import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  ChangeItemSchema,
  EnActivityMatchType,
  type NcJoinCandyAdventure,
  NcJoinCandyAdventureSchema,
  type NcOccupyCandyAdventureRoom,
  NcOccupyCandyAdventureRoomSchema,
  type NcReceiveCandyAdventureReward,
  NcReceiveCandyAdventureRewardSchema,
  type NcSearchCandyAdventure,
  type NcSearchCandyAdventureData,
  NcSearchCandyAdventureDataSchema,
  NcSearchCandyAdventureSchema,
  NsOccupyCandyAdventureRoomSchema,
  NsReceiveCandyAdventureRewardSchema,
  NsSearchCandyAdventureDataSchema,
  NsSearchCandyAdventureSchema,
} from '#schema/pb';
import type { Account } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { type HandlerResult, type HandlerRow, handle, type Request } from '../requests/Request';
import { grant } from '../save/grant';
import { SaveChange } from '../save/SaveChange';
import { buildingsOf, findGiftTaker, giftNameOf } from './candyTown';
import { claimOf, type MatchRun, runOf, type Seat } from './MatchRun';

/** Number of candies at the start of an event run. Used if the save does not contain the number. */
const FIRST_CANDIES = 40;

/**
 * Requests of the candy town. The reached building is read from the uploaded save. The server counts the matches: the
 * current one is the first whose prize is not claimed.
 */
export const candyTowns: readonly HandlerRow[] = [
  handle(NcJoinCandyAdventureSchema, join),
  handle(NcSearchCandyAdventureSchema, search),
  handle(NcSearchCandyAdventureDataSchema, showTown),
  handle(NcOccupyCandyAdventureRoomSchema, exchange),
  handle(NcReceiveCandyAdventureRewardSchema, claim),
];

function join({ account, body: { activityId }, rankings: { matches } }: Request<NcJoinCandyAdventure>): HandlerResult {
  const run = matches.openRunOf(account, activityId);
  if (seatOf(account, run)) throw new Refusal(EnErrorCode.CODE_ACTIVITY_MATCH, `${account.uid} is in a match already`);
  return { parts: [], account: matches.withSeat(account, run, countClaimedMatches(account, run)) };
}

function search({
  account,
  body: { activityId },
  rankings: { matches },
}: Request<NcSearchCandyAdventure>): HandlerResult {
  const run = runOf(account, activityId);
  const seat = seatOf(account, run);
  const { ACTIVITY_MATCH_TYPE_NONE, ACTIVITY_MATCH_TYPE_MATCH, ACTIVITY_MATCH_TYPE_SUCCESS } = EnActivityMatchType;
  const joined = seat && matches.rooms.isOpen(seat) ? ACTIVITY_MATCH_TYPE_SUCCESS : ACTIVITY_MATCH_TYPE_MATCH;
  const state = seat ? joined : ACTIVITY_MATCH_TYPE_NONE;
  return { parts: [make(NsSearchCandyAdventureSchema, { state })] };
}

function showTown(request: Request<NcSearchCandyAdventureData>): HandlerResult {
  const { account, tables } = request;
  const { run, seat } = townOf(request, account, request.body.activityId);
  const roomList = buildingsOf(tables, seat).map(({ roomId, bigReward, freeReward, occupyCost, arriveCost }) => {
    const occupyUser = holderOf(request, account, run, seat, roomId) ?? '';
    return { roomId, occupyUser, bigReward, freeReward, occupyCost, arriveCost };
  });
  return { parts: [make(NsSearchCandyAdventureDataSchema, { roomList: roomList.reverse() })] };
}

/**
 * Pays for the big gift of a building with candies. The gift itself is granted with the prize. If the event ends before
 * the player has reached the last building, the game grants it.
 */
function exchange(request: Request<NcOccupyCandyAdventureRoom>): HandlerResult {
  const { body, rankings, tables } = request;
  const { activityId, roomId } = body;
  const account = rankings.matches.withNewScores(request.account);
  rankings.matches.openRunOf(account, activityId);
  const { run, seat } = townOf(request, account, activityId);
  const building = buildingsOf(tables, seat).find((each) => each.roomId === roomId);
  if (!building?.bigReward || seat.score < roomId)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${account.uid} cannot buy the gift of building ${roomId}`);
  const holder = holderOf(request, account, run, seat, roomId);
  if (holder)
    throw new Refusal(
      EnErrorCode.CODE_CANDY_ADVENTURE_IS_OCCUPY,
      `player ${holder} has bought the gift of building ${roomId}`,
    );

  const change = new SaveChange(account.save.parts);
  const record = change.open('activityData').candyMatchData;
  const amount = (record?.candyNum ?? FIRST_CANDIES) - building.occupyCost;
  if (!record || amount < 0)
    throw new Refusal(EnErrorCode.CODE_RESOURCE_NOT_ENOUGH, `building ${roomId} costs ${building.occupyCost} candies`);
  record.candyNum = amount;
  const candyChange = make(ChangeItemSchema, { amount, changeAmount: -building.occupyCost });
  const granted = grant(account, change, claimOf(run, seat, giftNameOf(roomId)), [candyChange]);
  return { parts: [make(NsOccupyCandyAdventureRoomSchema, { change: granted.change })], account: granted.account };
}

function claim({ account, body, rankings: { matches } }: Request<NcReceiveCandyAdventureReward>): HandlerResult {
  const { activityId } = body;
  const seat = runOf(account, activityId)?.seats.at(-1);
  if (seat && !matches.rooms.isOpen(seat))
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_MATCH, `${account.uid} is still searching for opponents`);
  const { account: granted, change } = matches.claimReward(account, activityId, seat?.match ?? 0);
  return { parts: [make(NsReceiveCandyAdventureRewardSchema, { change })], account: granted };
}

function townOf({ rankings }: Request, account: Account, activityId: string) {
  const run = runOf(account, activityId);
  const seat = seatOf(account, run);
  if (!run || !seat || !rankings.matches.rooms.isOpen(seat))
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_JOIN, `${account.uid} has not joined a match of ${activityId}`);
  return { run, seat };
}

/**
 * Id of the player who has bought the big gift of a building, or else of the simulated player who took it first.
 * undefined if it is still free.
 */
function holderOf(request: Request, account: Account, run: MatchRun, seat: Seat, roomId: number): string | undefined {
  const standings = request.rankings.matches.rooms.standings(account, run, seat);
  const players = standings.flatMap(({ userId, rival }) => {
    if (rival) return [];
    return (userId === account.uid ? account : request.players.find(userId)) ?? [];
  });
  const holder = players.find((player) => isGranted(player, claimOf(run, seat, giftNameOf(roomId))));
  return holder?.uid ?? findGiftTaker(standings, seat, roomId);
}

const seatOf = (account: Account, run: MatchRun | undefined): Seat | undefined =>
  run?.seats.find(({ match }) => match === countClaimedMatches(account, run));

/**
 * Number of matches whose prize was claimed. The current match has the same number, because the first match has the
 * number 0.
 */
const countClaimedMatches = (account: Account, run: MatchRun | undefined): number =>
  run?.seats.filter((seat) => isGranted(account, claimOf(run, seat))).length ?? 0;
