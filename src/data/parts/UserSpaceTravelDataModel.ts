import { create } from '@bufbuild/protobuf';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';

const FIRST_STAGE = '1680001';

/** Part 20 of the save: the player's progress in the space race. */
export class UserSpaceTravelDataModel implements ISerializationModel<pb.UserSpaceTravelData> {
  activityId = '';
  status = 0;
  currentStage = FIRST_STAGE;
  currentScore = 0;
  /** The player's place in the current stage. The first place is 0. */
  rank = 0;
  rankGift = false;
  /** Number of gifts granted for the current stage, without the reward for the player's place. */
  stageGift = 0;
  /** Number of the current stage. The first stage is 1. The number also increases when the last stage is repeated. */
  biStage = 1;
  /** True if the player has seen the help window of the race. */
  autoPop = false;
  /** The player's places in the finished stages. The first place is 1. */
  rankList: number[] = [];

  addScore(points: number): void {
    this.currentScore += points;
    dispatch(EventName.SPACE_OBJECT_MERGE);
  }

  setRank(place: number): void {
    if (place === this.rank) return;
    this.rank = place;
    dispatch(EventName.SPACE_RANK_CHANGE);
  }

  setStatus(status: number): void {
    if (status === this.status) return;
    this.status = status;
    dispatch(EventName.SPACE_TRAVEL_STATUS_UPDATE, status);
  }

  setBiStage(stage: number, stageId: string): void {
    this.biStage = stage;
    this.currentStage = stageId;
    this.resetClaimedRewards();
  }

  addCurrentStage(stageId: string): void {
    this.rankList.push(this.rank + 1);
    this.currentScore = 0;
    this.rank = 0;
    this.setBiStage(this.biStage + 1, stageId);
  }

  resetData(): void {
    this.currentScore = 0;
    this.rank = 0;
    this.status = 0;
    this.autoPop = false;
    this.rankList = [];
    this.setBiStage(1, FIRST_STAGE);
  }

  setActivityId(id: string): void {
    this.activityId = id;
  }

  startAfresh({ activityId }: { readonly activityId: string }): void {
    this.resetData();
    this.setActivityId(activityId);
  }

  autoPopRule(): void {
    this.autoPop = true;
  }

  getRankReward(): void {
    this.rankGift = true;
  }

  getStageReward(): void {
    this.stageGift += 1;
  }

  serialization(): pb.UserSpaceTravelData {
    const { activityId, status, currentStage, currentScore, rank, rankGift, stageGift, biStage, autoPop } = this;
    return create(pb.UserSpaceTravelDataSchema, {
      activityId,
      status,
      currentStage,
      currentScore,
      rank,
      rankGift,
      stageGift,
      biStage,
      autoPop,
      rankList: [...this.rankList],
    });
  }

  deserialization(message: pb.UserSpaceTravelData | undefined): this {
    if (!message) return this;
    this.activityId = message.activityId ?? '';
    this.status = message.status ?? 0;
    this.currentStage = message.currentStage || FIRST_STAGE;
    this.currentScore = message.currentScore ?? 0;
    this.rank = message.rank ?? 0;
    this.rankGift = message.rankGift ?? false;
    this.stageGift = message.stageGift ?? 0;
    this.biStage = message.biStage ?? 1;
    this.autoPop = message.autoPop ?? false;
    this.rankList = [...message.rankList];
    return this;
  }

  private resetClaimedRewards(): void {
    this.stageGift = 0;
    this.rankGift = false;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.SPACE_TRAVEL_STATUS_UPDATE]: number;
  }
}
