import type { MatchRequests, MatchUpdate } from '#activity/match/EventMatch';
import { requestMatch } from '#activity/match/requestMatch';
import { claimKnownReward } from '#common/rewards/claimKnownReward';
import { GetType } from '#data/enums/GetType';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcGetActivityRankSchema,
  NcJoinRichManSchema,
  NcReceiveRichManRewardSchema,
  NcSearchRichManDataSchema,
  NcSearchRichManSchema,
  NsGetActivityRankSchema,
  NsReceiveRichManRewardSchema,
  NsSearchRichManDataSchema,
  NsSearchRichManSchema,
  type NsReceiveRichManReward as Prize,
  EnActivityMatchType as State,
} from '#schema/pb';

/** The settings of a match, as sent by the server. */
export interface MatchSettings {
  readonly mapId: string;
  readonly target: number;
  /** Ids of the reward bundles for place 1, place 2, and so on. */
  readonly rankGift: readonly string[];
}

/** Sends the requests of the dice trip to the server. */
export class TripRequests implements MatchRequests<Prize> {
  constructor(
    private readonly runId: () => string,
    /** `match` is the number of the player's matches. 0 if the server does not count them. */
    private readonly onSettings: (settings: MatchSettings, match: number) => void,
    /** Called when the player has no match on the server, or has already claimed its reward. */
    private readonly onNoMatch: () => void,
  ) {}

  /** Joins a match. The server refuses this if the player already has one. `search()` then finds that match. */
  async join(): Promise<MatchUpdate | undefined> {
    const response = await requestMatch(make(NcJoinRichManSchema, { activityId: this.runId() }));
    return response?.code === EnErrorCode.CODE_SUCCESS ? { state: 'searching' } : undefined;
  }

  async search(): Promise<MatchUpdate | undefined> {
    const request = make(NcSearchRichManSchema, { activityId: this.runId() });
    const response = await requestMatch(request, NsSearchRichManSchema);
    if (response?.code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN) return { state: 'none' };
    const state = response?.content?.state;
    if (state === undefined) return undefined;
    if (state === State.ACTIVITY_MATCH_TYPE_SUCCESS) return { state: 'playing' };
    return { state: state === State.ACTIVITY_MATCH_TYPE_MATCH ? 'searching' : 'none' };
  }

  async requestPlayers(): Promise<MatchUpdate | undefined> {
    const request = make(NcGetActivityRankSchema, { activityId: this.runId() });
    const response = await requestMatch(request, NsGetActivityRankSchema);
    if (response?.code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN) return { state: 'none' };
    return response?.content && { state: 'playing', players: response.content.rankList };
  }

  async loadSettings(): Promise<MatchSettings | undefined> {
    const request = make(NcSearchRichManDataSchema, { activityId: this.runId() });
    const { code, content } = (await requestMatch(request, NsSearchRichManDataSchema)) ?? {};
    if (code === EnErrorCode.CODE_ACTIVITY_NOT_JOIN) this.onNoMatch();
    if (!content?.config?.target || !content.config.rankGift.length) return undefined;
    const { joinCount, mapId, config } = content;
    const settings = { mapId, target: config.target, rankGift: config.rankGift };
    this.onSettings(settings, joinCount);
    return settings;
  }

  claim(_match: number, rank: number) {
    const message = make(NcReceiveRichManRewardSchema, { activityId: this.runId(), rank });
    return claimKnownReward(message, NsReceiveRichManRewardSchema, GetType.Monopoly);
  }
}
