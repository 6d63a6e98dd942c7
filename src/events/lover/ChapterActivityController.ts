import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { rateByProgress } from '#activity/kit/rateByProgress';
import { isInMainModule } from '#activity/popups/where';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { type PackName, packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { TaskType } from '#data/TaskType';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { AudioManager } from '#framework/AudioManager';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { trackEvent } from '#framework/trackEvent';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { EnActivityType, EnRewardType, type RewardItem } from '#schema/pb';
import { LoverActivityData } from './LoverActivityData';

/** Hearts for a star, by the kind of order; others pay one. */
const RATES: Readonly<Partial<Record<TaskType, PackName>>> = {
  [TaskType.MainTask]: 'heartsPerStar',
  [TaskType.SmartTask]: 'heartsPerStar',
  [TaskType.SublineTask]: 'heartsPerStar',
  [TaskType.MainCardTask]: 'heartsPerCardStar',
  [TaskType.MatchCardTask]: 'heartsPerCardStar',
};
const BANDS = '9990038';

/**
 * The rules of the event with a room of its own: orders pay hearts beside their stars, hearts build the room, and what
 * is left after play becomes stars. The rooms do the building, and ask here what it costs.
 */
@controller('ChapterActivityController')
export class ChapterActivityController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_LOVER;

  get activityData(): LoverActivityData | undefined {
    return PlayerManager.instance?.userData.loverData;
  }

  get record(): LoverActivityData | undefined {
    return this.activityData;
  }

  override get displayLevel(): number {
    return packNumber('loverShowLevel');
  }

  override get playLevel(): number {
    return packNumber('loverLevel');
  }

  get hearts(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.Lover_star) ?? 0;
  }

  /** The calendar names it first. */
  get activityRoomId(): string {
    return this.activity?.activityParam.split(',')[0] ?? '';
  }

  /** It is built with hearts now. */
  isActivityOpenRoom(roomId: string): boolean {
    return this.isPlayable && roomId !== '' && roomId === this.activityRoomId;
  }

  inActivityRoom(): boolean {
    return this.isActivityOpenRoom(RoomConfigController.curRoomId);
  }

  isActivityRoomCompleted(): boolean {
    return this.activityRoomId !== '' && SceneHelper.checkRoomCompleted(this.activityRoomId);
  }

  /** Until the hearts that are left have become stars; not for whoever is in its room already. */
  get showCenterBtn(): boolean {
    const isAway = isInMainModule() && RoomConfigController.curRoomId !== this.activityRoomId;
    return isAway && !this.isExchanged && this.isButtonShow(() => this.hearts > 0);
  }

  /** Play is over, and hearts are left that can still be exchanged. */
  get owesStars(): boolean {
    return this.isActivityEnd && this.levelCanPlay && !this.isExchanged && this.hearts > 0;
  }

  /** Stars for the hearts that are left. */
  get starsForHearts(): number {
    return Math.ceil(this.hearts / Math.max(1, packNumber('heartsForStar')));
  }

  override clearOldActivityData(): void {
    this.record?.startAfresh({ activityId: String(this.activity?.id), rate: rateByProgress(BANDS) });
  }

  /** Hearts that an order with so many stars pays. */
  getRewardLoverCount(stars = 0, taskType = 0): number {
    const row = RATES[taskType as TaskType];
    return Math.ceil(stars * (row ? packNumber(row) : 1) * (this.activityData?.rate ?? 0));
  }

  addResourceCount(count = 1, startWorldPoint?: Point): void {
    const gain = { getType: GetType.Task, price: -1, ...(startWorldPoint && { startWorldPoint }) };
    PlayerManager.instance?.userResData.addResource(ResourceType.Lover_star, count, gain);
    refreshRedDots(RedDotType.LoverPasscard);
  }

  /** The hearts that are left, for whoever comes while the event still shows; nothing the second time. */
  exchange(): readonly RewardItem[] {
    return this.isExchanged ? [] : this.payForHearts();
  }

  /** Takes all hearts and pays for them, in one step. */
  private payForHearts(): readonly RewardItem[] {
    const { hearts, starsForHearts: stars, activityData: data } = this;
    const resources = PlayerManager.instance?.userResData;
    if (!data || !hearts) return [];
    if (!resources?.minusResource(ResourceType.Lover_star, hearts)) return [];
    data.getLoverEndReward = true;
    const rewards = [createReward(EnRewardType.REWARD_TYPE_STAR, '0', stars)];
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.loverActicityEnd);
    trackEvent('valentine_star_exchange', { star_num: stars });
    this.eventManager?.dispatchEvent(EventName.UPDATE_BUTTONS);
    return rewards;
  }

  /** Whoever stands in the room hears its music begin or end, and sees what it costs from now on. */
  override onCurActivityOpenStatusChange(): void {
    Entry.getController('MainViewController')?.refreshProgressBar();
    const audio = Entry.getManager(AudioManager);
    if (RoomConfigController.isActivityRoom(RoomConfigController.curRoomId)) audio?.playMusic(audio.getCurBGM());
  }

  /** The exchange is part of the run. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  /** Whoever has missed the day of the exchange, or was paid hearts after it. */
  protected override leaveRun(): readonly RewardItem[] {
    return this.payForHearts();
  }

  private get isExchanged(): boolean {
    return this.isRecordOfRun && this.activityData?.getLoverEndReward === true;
  }
}

saveModel('loverData', () => new LoverActivityData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    loverData: LoverActivityData;
  }
}
