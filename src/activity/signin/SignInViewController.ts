import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserSignInDataModel } from '#data/parts/UserSignInDataModel';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Question } from '#framework/hooks/Question';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { dayNumber, GameDate, startOfDay } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { canWatchAd } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnActivityType, type RewardItem } from '#schema/pb';
import type { Activity } from '../Activity';
import { playerLevel } from '../playerLevel';
import type { SignInView } from './SignInView';

export enum SignOpenType {
  NONE = 0,
  /** Opened by the player. */
  Button = 1,
  /** Opened automatically. */
  BeiDong = 2,
}

export enum SignInKind {
  Today = 1,
  /** A missed day that is claimed with a rewarded video. */
  MakeUp = 2,
}

export interface SignInOpening {
  readonly type?: SignOpenType;
  /** Called when the window has closed. */
  readonly finishCall?: () => void;
}

const MIN_LEVEL = 10;
const DAY_COUNT = 7;
const OPENED_KEY = 'signed_today';

/** True if the player should see a new event first. In this case, the sign-in does not open automatically. */
export const isEventNew = new Question<[], boolean>(false);

/** Rules of the sign-in: one gift a day for seven days. */
@registerClass('SignInViewController')
export class SignInViewController extends BaseViewController<SignInView> {
  /** Rewards of the seven days, as IDs of bundles in the table "propss". */
  readonly rewards = ['231037', '231038', '231039', '231040', '231041', '231042', '231043'] as const;
  /** End of the day on which `resetDate()` was last called. */
  nextDate = new GameDate(0);

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(EnActivityType.ACTIVITY_TYPE_SIGN_IN);
  }

  get signData(): UserSignInDataModel | undefined {
    return PlayerManager.instance?.userData.signInData;
  }

  /** True if the window has opened automatically today. */
  get todayIsOpened(): boolean {
    return PrefUtils.getBool(OPENED_KEY);
  }

  set todayIsOpened(opened: boolean) {
    PrefUtils.setBool(OPENED_KEY, opened);
  }

  override onGameStart(): void {
    this.deleteObsoleteData();
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
      () => {
        this.deleteObsoleteData();
        refreshRedDots(RedDotType.SignIn);
      },
      this,
    );
  }

  canShow(): boolean {
    return playerLevel() >= MIN_LEVEL && (this.activity?.isOpenCanPlay() ?? false);
  }

  isOnGameStartOpen(): boolean {
    return this.canShow() && !this.todayIsOpened && !isEventNew.ask();
  }

  /** Current day of the event run, from 0. */
  getTodayIndex(): number {
    const { activity } = this;
    return activity ? dayNumber(TickManager.timestamp) - dayNumber(activity.startOpenTime) : 0;
  }

  /** True if the gift was claimed, or if the event run has no such day. */
  getSignStateByIndex(index: number): boolean {
    return this.signData?.signStates[index] ?? true;
  }

  getRewardByIndex(index: number): RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.rewards[index] ?? '');
  }

  getSignedToday(): boolean {
    return this.signData?.signStates[this.getTodayIndex()] ?? false;
  }

  isGetAll(): boolean {
    return this.signData?.signStates.every(Boolean) ?? false;
  }

  isLastDay(): boolean {
    return this.getTodayIndex() === DAY_COUNT - 1;
  }

  /** True if the player can still claim the gift of this missed day with a rewarded video. */
  canMakeUp(index: number): boolean {
    return index < this.getTodayIndex() && !this.getSignStateByIndex(index) && canWatchAd(RewardAdSpot.SignIn);
  }

  isHaveCanReceiveGift(): boolean {
    return !this.getSignStateByIndex(this.getTodayIndex()) || this.rewards.some((_, index) => this.canMakeUp(index));
  }

  /** Claims the gift of a day. Resolves when the reward window has closed, or at once if there is nothing to claim. */
  async signByDay(index: number, kind = SignInKind.Today): Promise<void> {
    const days = this.signData?.signStates;
    if (!days || this.getSignStateByIndex(index)) return;
    const rewards = this.getRewardByIndex(index);
    if (!rewards.length) {
      Logger.error(`Day ${index + 1} of the sign-in has no rewards: the bundle ${this.rewards[index]} is empty.`);
      return;
    }
    trackEvent(kind === SignInKind.Today ? 'check_today_btn' : 'check_yesterday_btn', {
      gift_id: index + 1,
      activity_name: 'christmas',
    });
    days[index] = true;
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.SignIn);
    refreshRedDots(RedDotType.SignIn);
    await showRewards(rewards);
  }

  resetDate(): void {
    this.nextDate = new GameDate(startOfDay(dayNumber(TickManager.timestamp) + 1));
  }

  getNextSignTime(): number {
    return this.nextDate.timestamp - TickManager.timestamp;
  }

  updateUi(): void {
    if (this.isViewVisible) this.view?.upUI();
  }

  deleteObsoleteData(): void {
    const { activity, signData } = this;
    if (!activity || !signData || signData.activityId === String(activity.id)) return;
    signData.signStates = Array.from({ length: DAY_COUNT }, () => false);
    signData.activityId = String(activity.id);
    this.todayIsOpened = false;
  }
}
