import { SpaceStatus } from '#activity/match/races';
import { savedRecord } from '#data/models/savedRecord';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { type SkyActivityData, SkyActivityDataSchema } from '#schema/pb';

const FIRST_STAGE = '1680001';
/** Values that are reset for each race. */
const RACE_DEFAULTS = {
  currentScore: 0,
  rank: 0,
  stageGift: 0,
  rankGift: false,
  rainbowGift: false,
  matchRainbowTrigger: false,
  rainbowEndTime: 0,
  rainbowType: 0,
} as const;

/** The part of the save for the balloon race. */
export class SkyData extends savedRecord(SkyActivityDataSchema, {
  ...RACE_DEFAULTS,
  activityId: '',
  status: SpaceStatus.NONE,
  currentStage: FIRST_STAGE,
  biStage: 1,
  autoPop: false,
  rankList: [],
  /** Unix time in seconds when the current race started. */
  matchStartTime: 0,
  rainbowTriggerTimes: 0,
  rainbowEncourageTrigger: false,
  rainbowRewardCount: 0,
  rainbowRookie: false,
  hadSettle: false,
  hadAutoShow: false,
  /** ID of the reward bundle of the current wish, or '' if there is none. */
  wishPropId: '',
  /** Rewards of the current wish that the player has chosen or bought. The chosen one comes first. */
  rewards: [],
  taskAutoShow: false,
  giftAutoShow: false,
  meteorPieceGet: 0,
  isParticipated: false,
}) {
  addScore(points: number): void {
    this.currentScore += points;
    dispatch(EventName.SKY_OBJECT_MERGE);
  }

  setRank(rank: number): void {
    if (rank === this.rank) return;
    this.rank = rank;
    dispatch(EventName.SKY_RANK_CHANGE);
  }

  setStatus(status: SpaceStatus): void {
    if (status === this.status) return;
    this.status = status;
    if (status === SpaceStatus.FIGHTING) this.matchStartTime = TickManager.timestamp;
    dispatch(EventName.SKY_TRAVEL_STATUS_UPDATE, status);
  }

  /**
   * Moves the player to another race and resets the values of the previous one. `level` is the number of the race, from
   * 1.
   */
  setBiStage(level: number, stageId: string): void {
    Object.assign(this, RACE_DEFAULTS, { biStage: level, currentStage: stageId });
  }

  addCurrentStage(stageId: string): void {
    this.rankList = [...this.rankList, this.rank + 1];
    this.setBiStage(this.biStage + 1, stageId);
  }

  getRankReward(): void {
    this.rankGift = true;
  }

  /** Applies only the rewards of the wish from the server's record. All other values stay unchanged. */
  override override({ rewards }: SkyActivityData): void {
    this.rewards = rewards;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.SKY_TRAVEL_STATUS_UPDATE]: SpaceStatus;
  }
}
