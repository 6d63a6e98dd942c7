import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { rateByProgress } from '#activity/kit/rules/rateByProgress';
import { isInMainModule } from '#activity/playerLocation';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { type PackName, packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { AudioManager } from '#framework/sound/AudioManager';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { EnActivityType, EnRewardType, type RewardItem } from '#schema/pb';
import { LoverActivityData } from './LoverActivityData';

/** Name of the setting with the hearts for each star of an order, by order type. The value is 1 for other types. */
const HEARTS_PER_STAR: Readonly<Partial<Record<TaskType, PackName>>> = {
  [TaskType.MainTask]: 'heartsPerStar',
  [TaskType.SmartTask]: 'heartsPerStar',
  [TaskType.SublineTask]: 'heartsPerStar',
  [TaskType.MainCardTask]: 'heartsPerCardStar',
  [TaskType.MatchCardTask]: 'heartsPerCardStar',
};
const RATE_TABLE_ID = '9990038';

/**
 * Rules of the event `lover`, which has its own room. Orders also give hearts, which pay for the furniture of this
 * room. Hearts that are left at the end are exchanged for stars.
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

  /** ID of the event's room, the first value in the event's parameter. '' if no event is known. */
  get activityRoomId(): string {
    return this.activity?.activityParam.split(',')[0] ?? '';
  }

  /** Returns true if a room is the event's room and the event can be played now. */
  isActivityOpenRoom(roomId: string): boolean {
    return this.isPlayable && roomId !== '' && roomId === this.activityRoomId;
  }

  inActivityRoom(): boolean {
    return this.isActivityOpenRoom(RoomConfigController.curRoomId);
  }

  isActivityRoomCompleted(): boolean {
    return this.activityRoomId !== '' && SceneHelper.checkRoomCompleted(this.activityRoomId);
  }

  /**
   * True if the entrance to the event's room is visible. It is hidden inside of this room, and after the hearts are
   * exchanged.
   */
  get showCenterBtn(): boolean {
    const isAway = isInMainModule() && RoomConfigController.curRoomId !== this.activityRoomId;
    return isAway && !this.isExchanged && this.isButtonShow(() => this.hearts > 0);
  }

  get hasHeartsToExchange(): boolean {
    return this.isActivityEnd && this.levelCanPlay && !this.isExchanged && this.hearts > 0;
  }

  get starsForHearts(): number {
    return Math.ceil(this.hearts / Math.max(1, packNumber('heartsForStar')));
  }

  override clearOldActivityData(): void {
    this.record?.startAfresh({ activityId: String(this.activity?.id), rate: rateByProgress(RATE_TABLE_ID) });
  }

  /** Returns the number of hearts that an order gives, depending on its stars and its type. */
  getRewardLoverCount(stars = 0, taskType = 0): number {
    const row = HEARTS_PER_STAR[taskType as TaskType];
    return Math.ceil(stars * (row ? packNumber(row) : 1) * (this.activityData?.rate ?? 0));
  }

  addResourceCount(count = 1, startWorldPoint?: Point): void {
    const gain = { getType: GetType.Task, price: -1, ...(startWorldPoint && { startWorldPoint }) };
    PlayerManager.instance?.userResData.addResource(ResourceType.Lover_star, count, gain);
    refreshRedDots(RedDotType.LoverPasscard);
  }

  /** Exchanges the remaining hearts for stars. Does nothing if hearts were already exchanged in this event run. */
  exchange(): readonly RewardItem[] {
    return this.isExchanged ? [] : this.exchangeAllHearts();
  }

  /** Removes all hearts and grants the stars for them. */
  private exchangeAllHearts(): readonly RewardItem[] {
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

  /** Updates the displayed progress and, if the player is in the room of an event, the music. */
  override onCurActivityOpenStatusChange(): void {
    Entry.getController('MainViewController')?.refreshProgressBar();
    const audio = Entry.getManager(AudioManager);
    if (RoomConfigController.isActivityRoom(RoomConfigController.curRoomId)) audio?.playMusic(audio.getCurBGM());
  }

  /** The record is kept until the event disappears, because hearts can still be exchanged after play has ended. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  /** Exchanges hearts that are still left, including those that the player got after an exchange. */
  protected override leaveRun(): readonly RewardItem[] {
    return this.exchangeAllHearts();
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
