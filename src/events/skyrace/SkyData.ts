import { SpaceStatus } from '#activity/match/races';
import { savedRecord } from '#data/savedRecord';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { TickManager } from '#framework/TickManager';
import { type SkyActivityData, SkyActivityDataSchema } from '#schema/pb';

const FIRST_STAGE = '1680001';
/** What belongs to one race. */
const FRESH_RACE = {
  currentScore: 0,
  rank: 0,
  stageGift: 0,
  rankGift: false,
  rainbowGift: false,
  matchRainbowTrigger: false,
  rainbowEndTime: 0,
  rainbowType: 0,
} as const;

/** What the save remembers of the balloon race. */
export class SkyData extends savedRecord(SkyActivityDataSchema, {
  ...FRESH_RACE,
  activityId: '',
  status: SpaceStatus.NONE,
  currentStage: FIRST_STAGE,
  biStage: 1,
  autoPop: false,
  rankList: [],
  /** When the present race has begun; seconds. */
  matchStartTime: 0,
  rainbowTriggerTimes: 0,
  rainbowEncourageTrigger: false,
  rainbowRewardCount: 0,
  rainbowRookie: false,
  hadSettle: false,
  hadAutoShow: false,
  /** The bundle from which the player may choose; '' without a wish. */
  wishPropId: '',
  /** The chosen thing, then what was bought with it. */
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

  /** The server names another race. */
  setBiStage(level: number, stageId: string): void {
    Object.assign(this, FRESH_RACE, { biStage: level, currentStage: stageId });
  }

  addCurrentStage(stageId: string): void {
    this.rankList = [...this.rankList, this.rank + 1];
    this.setBiStage(this.biStage + 1, stageId);
  }

  getRankReward(): void {
    this.rankGift = true;
  }

  /** Corrections of the server concern the kept goods alone; all else is decided here. */
  override override({ rewards }: SkyActivityData): void {
    this.rewards = rewards;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.SKY_OBJECT_MERGE]: undefined;
    [EventName.SKY_RANK_CHANGE]: undefined;
    [EventName.SKY_TRAVEL_STATUS_UPDATE]: SpaceStatus;
  }
}
