import { claimKnownReward } from '#common/rewards/claimKnownReward';
import { MatchStageModel } from '#config/generated/models';
import type { GetType } from '#data/enums/GetType';
import { unsentPlay } from '#data/sync/unsentPlay';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcGetActivityRankSchema,
  NcJoinFiveGroupRankSchema,
  NcReceiveFiveGroupRankRewardSchema,
  NcSearchFiveGroupLevelSchema,
  NcSearchFiveGroupSchema,
  NsGetActivityRankSchema,
  NsReceiveFiveGroupRankRewardSchema,
  NsSearchFiveGroupLevelSchema,
  NsSearchFiveGroupSchema,
  type NsReceiveFiveGroupRankReward as Prize,
} from '#schema/pb';
import type { BaseActivityController } from '../BaseActivityController';
import { EventMatch, type MatchRecord, type MatchRequests, type MatchState, type MatchUpdate } from './EventMatch';
import { requestMatch } from './requestMatch';

/** State of a race in the save. */
export enum SpaceStatus {
  NONE = 0,
  WAITFORFIGHT = 1,
  FIGHTING = 2,
  MATCHING = 3,
}

/** The part of a race's saved record that the match uses. */
export interface RaceRecord {
  readonly status: number;
  /** Level of the race, from 1. */
  readonly biStage: number;
  currentScore: number;
  /** The player's rank, from 0. */
  readonly rank: number;
  setStatus(status: SpaceStatus): void;
  setRank(rank: number): void;
  setBiStage(level: number, stageId: string): void;
  getRankReward(): void;
}

export interface Race {
  readonly event: BaseActivityController;
  /** Returns the current record. Called for each access, because the save can be replaced. */
  readonly record: () => RaceRecord;
  /** Source under which the rewards are recorded. */
  readonly getType: GetType;
  readonly onMatchUpdate?: () => void;
  /** Called when the server names another race level. Grant the rewards of the current level that are still due. */
  readonly grantDueRewards?: () => void;
}

/** Creates the match of a five-player race. */
export const raceMatch = ({ event, record, getType, onMatchUpdate, grantDueRewards }: Race): EventMatch<Prize> =>
  new EventMatch({
    event,
    record: new SavedRace(record, grantDueRewards),
    requests: new RaceRequests(() => String(event.activity?.id ?? ''), getType),
    waits: { first: 10, step: 10, most: 60 },
    updateIntervalSeconds: 130,
    ...(onMatchUpdate && { onMatchUpdate }),
  });

class SavedRace implements MatchRecord<Prize> {
  constructor(
    private readonly record: () => RaceRecord,
    private readonly grantDueRewards?: () => void,
  ) {}

  /** Never 'over', because the save has no such state for races. */
  get state(): MatchState {
    const { status } = this.record();
    if (status === SpaceStatus.FIGHTING) return 'playing';
    return status === SpaceStatus.MATCHING ? 'searching' : 'away';
  }

  set state(state: MatchState) {
    const { FIGHTING, MATCHING, WAITFORFIGHT } = SpaceStatus;
    const otherStatus = state === 'searching' ? MATCHING : WAITFORFIGHT;
    this.record().setStatus(state === 'playing' ? FIGHTING : otherStatus);
  }

  get match(): number {
    return this.record().biStage;
  }

  get score(): number {
    return this.record().currentScore;
  }

  get place(): number {
    return this.record().rank + 1;
  }

  set place(place: number) {
    this.record().setRank(place - 1);
  }

  begin(level: number): void {
    unsentPlay.ignoreDuring(() => this.grantDueRewards?.());
    const record = this.record();
    const stages = MatchStageModel.modelsArray;
    record.setBiStage(level, stages[Math.min(level, stages.length) - 1]?.id ?? '');
    record.currentScore = 0;
    record.setRank(0);
  }

  markClaimed(): void {
    this.record().getRankReward();
  }
}

class RaceRequests implements MatchRequests<Prize> {
  constructor(
    private readonly run: () => string,
    private readonly getType: GetType,
  ) {}

  async join(level: number): Promise<MatchUpdate | undefined> {
    const response = await requestMatch(make(NcJoinFiveGroupRankSchema, { activityId: this.run(), level }));
    return response?.code === EnErrorCode.CODE_SUCCESS ? { state: 'searching' } : this.findCurrentRace(response?.code);
  }

  async search(level: number): Promise<MatchUpdate | undefined> {
    const request = make(NcSearchFiveGroupSchema, { activityId: this.run(), level });
    const response = await requestMatch(request, NsSearchFiveGroupSchema);
    if (!response?.content) return this.findCurrentRace(response?.code);
    return { state: response.content.state === 1 ? 'playing' : 'searching' };
  }

  async requestPlayers(level: number): Promise<MatchUpdate | undefined> {
    const request = make(NcGetActivityRankSchema, { activityId: this.run(), activityParam: String(level) });
    const response = await requestMatch(request, NsGetActivityRankSchema);
    return response?.content
      ? { state: 'playing', players: response.content.rankList }
      : this.findCurrentRace(response?.code);
  }

  claim(level: number, rank: number) {
    const message = make(NcReceiveFiveGroupRankRewardSchema, { activityId: this.run(), level, rank });
    return claimKnownReward(message, NsReceiveFiveGroupRankRewardSchema, this.getType);
  }

  /**
   * If the server has refused the requested race level, asks the server for the right level. Otherwise resolves to
   * undefined.
   */
  private async findCurrentRace(refusal: EnErrorCode | undefined): Promise<MatchUpdate | undefined> {
    if (refusal !== EnErrorCode.CODE_INVALID_PARAM) return undefined;
    const request = make(NcSearchFiveGroupLevelSchema, { activityId: this.run() });
    const match = (await requestMatch(request, NsSearchFiveGroupLevelSchema))?.content?.level ?? 0;
    return match < 1 ? undefined : { state: 'none', match };
  }
}
