import type { MatchRequests, MatchUpdate } from '#activity/match/EventMatch';
import { requestMatch } from '#activity/match/requestMatch';
import { claimKnownReward } from '#common/rewards/claimKnownReward';
import { claimFromServer } from '#common/rewards/serverRewards';
import { GetType } from '#data/enums/GetType';
import { TipsManager } from '#framework/views/TipsManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { CandyMatchData } from './CandyMatchData';
import type { Building } from './shownTownStore';

const PLAYER_COUNT = 4;
const { ACTIVITY_MATCH_TYPE_NONE: NONE, ACTIVITY_MATCH_TYPE_SUCCESS: SUCCESS } = pb.EnActivityMatchType;

interface TownListener {
  runId(): string;
  /** Called when the buildings of a match are loaded. */
  onBuildings(match: number, buildings: readonly Building[]): void;
  /** Called with the new number of the player's candies. */
  onCandies(candies: number): void;
  /** Called when the server answers a search that the player has not joined a match (CODE_ACTIVITY_NOT_JOIN). */
  onNotJoined(): void;
}

/** Sends the requests of the candy town to the server. */
export class TownRequests implements MatchRequests<pb.NsReceiveCandyAdventureReward> {
  constructor(private readonly listener: TownListener) {}

  /** Joins a match. The server refuses this if the player is already in one. `search()` then finds that match. */
  async join(): Promise<MatchUpdate | undefined> {
    const response = await requestMatch(make(pb.NcJoinCandyAdventureSchema, { activityId: this.listener.runId() }));
    return response?.code === EnErrorCode.CODE_SUCCESS ? { state: 'searching' } : undefined;
  }

  async search(): Promise<MatchUpdate | undefined> {
    const request = make(pb.NcSearchCandyAdventureSchema, { activityId: this.listener.runId() });
    const response = await requestMatch(request, pb.NsSearchCandyAdventureSchema);
    if (response?.code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN) {
      TipsManager.instance?.show('match_not_joined');
      this.listener.onNotJoined();
    }
    if (!response?.content) return undefined;
    const { joinCount, state } = response.content;
    // 0 means that the player has not claimed the reward of any match yet. Then the saved number of the match does not
    // change.
    const match = joinCount > 0 ? { match: joinCount } : {};
    if (state === NONE) return { state: 'none', ...match };
    return { state: state === SUCCESS ? 'playing' : 'searching', ...match };
  }

  async requestPlayers(match: number): Promise<MatchUpdate | undefined> {
    const activityId = this.listener.runId();
    const town = await requestMatch(
      make(pb.NcSearchCandyAdventureDataSchema, { activityId }),
      pb.NsSearchCandyAdventureDataSchema,
    );
    const { roomList = [] } = town?.content ?? {};
    if (roomList.length)
      this.listener.onBuildings(
        match,
        roomList.toSorted((a, b) => a.roomId - b.roomId),
      );
    const response = await requestMatch(make(pb.NcGetActivityRankSchema, { activityId }), pb.NsGetActivityRankSchema);
    if (response?.code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN) return { state: 'none' };
    if (!response?.content) return undefined;
    const { rankList: players } = response.content;
    return players.length < PLAYER_COUNT ? { state: 'none' } : { state: 'playing', players };
  }

  claim(_match: number, rank: number) {
    const message = make(pb.NcReceiveCandyAdventureRewardSchema, { activityId: this.listener.runId(), rank });
    return claimKnownReward(message, pb.NsReceiveCandyAdventureRewardSchema, GetType.Candy);
  }

  /** Exchanges candies for a big reward. The response contains the new number of candies, but does not name them. */
  exchange(roomId: number) {
    const message = make(pb.NcOccupyCandyAdventureRoomSchema, { activityId: this.listener.runId(), roomId });
    const taken = [EnErrorCode.CODE_CANDY_ADVENTURE_IS_OCCUPY];
    return claimFromServer(message, pb.NsOccupyCandyAdventureRoomSchema, GetType.Candy, taken, true, {
      applyChange: ({ amount }) => this.listener.onCandies(amount),
      amountIn: ({ activityData }) => activityData?.candyMatchData?.candyNum ?? new CandyMatchData().candyNum,
    });
  }
}
