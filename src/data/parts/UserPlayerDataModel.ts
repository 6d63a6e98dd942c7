import { create } from '@bufbuild/protobuf';
import { UserType } from '#framework/constants/GameEnum';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';

/**
 * Account data from a login. Platforms and the server use different names for the picture and the name of the player.
 */
export interface LoginRecord {
  readonly uid?: string;
  readonly token?: string;
  readonly isNew?: boolean;
  readonly avatarUrl?: string;
  readonly nickName?: string;
  readonly avatar?: string;
  readonly nickname?: string;
}

/**
 * Players whose `eventTag` is at most this number are selected for frequent analytics events. That is about one player
 * in ten.
 */
const TRACKED_TAGS = 10;

/** Part 1 of the save: account, version, finished tutorials, and single values of many features. */
export class UserPlayerDataModel implements ISerializationModel<pb.UserPlayerData> {
  userId = '';
  /** Secret. It is saved and used for signatures. Never log or show it. */
  userToken = '';
  isNew = true;
  avatarUrl = '';
  nickName = '';
  level = 1;
  userType = UserType.Unknown;
  version = 0;
  /** A time on the day when the loaded save was stored, as Unix time in seconds. Saving does not change this value. */
  lastLoginTime = 0;
  checkNovice = true;
  noviceGuideOver = false;
  finishGuides = new Set<string>();
  watchedStory = false;
  openedGrowthFund = false;
  openedLifelongFund = false;
  /**
   * Random number from 1 to 100, by which players are selected for frequent analytics events. 0 until it is first
   * needed.
   */
  eventTag = 0;
  addToDesk = false;
  getAddReward = false;
  addToSigns = false;
  addToSubscribtion = false;
  /** Unix time in seconds of the last daily share. */
  dailyShareTime = 0;
  resetButterFlyScore = false;
  freeBubbleTimes = 0;
  getSidebarReward = false;
  totalBornStar = 0;
  hasSetTotalStar = false;
  newYearGift = false;
  /** What the player has paid in total, in yuan. */
  userRechargeAmount = 0;
  firstLoginTime = 0;
  ttShareRewardTime = 0;
  getLoverEndReward = false;
  vipUserData = create(pb.VipUserDataSchema);
  noCdData = create(pb.NoCdDataSchema);

  get isLogined(): boolean {
    return Boolean(this.userId && this.userToken);
  }

  get isWechatLogined(): boolean {
    return Boolean(this.isLogined && this.avatarUrl && this.nickName);
  }

  get userEventTag(): number {
    if (this.eventTag <= 0) this.eventTag = Math.floor(100 * Math.random()) + 1;
    return this.eventTag;
  }

  get needTrackEvent(): boolean {
    return this.userEventTag <= TRACKED_TAGS;
  }

  get cdTime(): number {
    return this.noCdData.cdTime ?? 0;
  }

  updatePlayerData(info: LoginRecord | undefined): void {
    if (!info) return;
    this.setAccount(info.uid, info.token);
    this.avatarUrl = info.avatarUrl ?? info.avatar ?? '';
    this.nickName = info.nickName ?? info.nickname ?? '';
    this.isNew = info.isNew ?? false;
  }

  increaseVersion(): number {
    this.version += 1;
    return this.version;
  }

  /**
   * Keeps the stored token if the new data of the same user contains none. The server does not send the token to a
   * player who already has it.
   */
  private setAccount(userId = '', userToken = ''): void {
    if (userToken || userId !== this.userId) this.userToken = userToken;
    this.userId = userId;
  }

  setCDTime(endTime: number, seconds: number): void {
    this.noCdData.cdTime = endTime;
    this.noCdData.consumeTime = (this.noCdData.consumeTime ?? 0) + seconds;
  }

  addPowerConsume(amount: number): void {
    this.noCdData.consumePower = (this.noCdData.consumePower ?? 0) + amount;
  }

  resetStatisticsData(): void {
    this.noCdData.consumeTime = 0;
    this.noCdData.consumePower = 0;
  }

  serialization(): pb.UserPlayerData {
    return create(pb.UserPlayerDataSchema, {
      userId: this.userId,
      userToken: this.userToken,
      isNew: this.isNew,
      level: this.level,
      userType: this.userType,
      version: this.version,
      lastLoginTs: TickManager.isTimeToday(this.lastLoginTime) ? this.lastLoginTime : TickManager.timestamp,
      noviceCheck: this.checkNovice,
      noviceGuideOver: this.noviceGuideOver,
      finishGuide: [...this.finishGuides],
      watchedStory: this.watchedStory,
      openedGrowthFund: this.openedGrowthFund,
      openedLifelongFund: this.openedLifelongFund,
      eventTag: this.userEventTag,
      addToDesk: this.addToDesk,
      getAddReward: this.getAddReward,
      addToSigns: this.addToSigns,
      addToSubscribtion: this.addToSubscribtion,
      dailyShareTime: this.dailyShareTime,
      resetButterFlyData: this.resetButterFlyScore,
      freeBubbleTimes: this.freeBubbleTimes,
      getSidebarReward: this.getSidebarReward,
      totalBornStar: this.totalBornStar,
      hasSetTotalStar: this.hasSetTotalStar,
      newYearGift: this.newYearGift,
      userRechargeAmount: this.userRechargeAmount,
      firstLoginTime: this.firstLoginTime,
      ttRecordRewardTime: this.ttShareRewardTime,
      getLoverEndReward: this.getLoverEndReward,
      vipUserData: this.vipUserData,
      noCdData: this.noCdData,
    });
  }

  deserialization(message: pb.UserPlayerData | undefined): this {
    if (!message) return this;
    this.setAccount(message.userId, message.userToken);
    this.isNew = message.isNew ?? false;
    this.level = message.level ?? 1;
    this.userType = message.userType ?? UserType.Unknown;
    this.version = message.version ?? 0;
    this.lastLoginTime = message.lastLoginTs ?? 0;
    this.checkNovice = message.noviceCheck ?? false;
    this.noviceGuideOver = message.noviceGuideOver ?? false;
    this.finishGuides = new Set(message.finishGuide);
    this.watchedStory = message.watchedStory ?? false;
    this.openedGrowthFund = message.openedGrowthFund ?? false;
    this.openedLifelongFund = message.openedLifelongFund ?? false;
    this.eventTag = message.eventTag ?? 0;
    this.addToDesk = message.addToDesk ?? false;
    this.getAddReward = message.getAddReward ?? false;
    this.addToSigns = message.addToSigns ?? false;
    this.addToSubscribtion = message.addToSubscribtion ?? false;
    this.dailyShareTime = message.dailyShareTime ?? 0;
    this.resetButterFlyScore = message.resetButterFlyData ?? false;
    this.freeBubbleTimes = message.freeBubbleTimes ?? 0;
    this.getSidebarReward = message.getSidebarReward ?? false;
    this.totalBornStar = message.totalBornStar ?? 0;
    this.hasSetTotalStar = message.hasSetTotalStar ?? false;
    this.newYearGift = message.newYearGift ?? false;
    this.userRechargeAmount = message.userRechargeAmount ?? 0;
    this.firstLoginTime = message.firstLoginTime ?? 0;
    this.ttShareRewardTime = message.ttRecordRewardTime ?? 0;
    this.getLoverEndReward = message.getLoverEndReward ?? false;
    this.vipUserData = message.vipUserData ?? create(pb.VipUserDataSchema);
    this.noCdData = message.noCdData ?? create(pb.NoCdDataSchema);
    return this;
  }
}
