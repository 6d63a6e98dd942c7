import { BaseActivityController } from '#activity/BaseActivityController';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { registerRewardHandler } from '#common/rewards/rewardHandlers';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType, EnRewardType } from '#schema/pb';
import { FortunateCatData } from './FortunateCatData';

/**
 * Why the window opens: to offer the lucky cat for some time, or to explain the cat when it comes for the first time.
 */
export enum FortunateCatViewType {
  NORMAL = 1,
  FORCE = 2,
}

/** The tapped button. The numbers are used in reports. */
export enum CatButton {
  Free = 1,
  Buy = 2,
  Extend = 3,
}

const MINUTE = 60;
const [OFFERS_KEY, OFFERS_DAY_KEY] = ['fortunate_cat_offers', 'fortunate_cat_offers_day'] as const;

/**
 * The rules of the lucky cat. While it is active, orders give an additional reward, except those for which
 * `mayHaveCat()` is false. Players get the cat for free once a day, and can buy more time with it. Bought time is added
 * to the remaining time.
 */
@controller('FortunateCatController')
export class FortunateCatController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_FORTUNATE_CAT;
  /** True if an order was completed while `showActivity` was true. Then the first free time can start. */
  firstTaskCompleteFlag = false;
  /** Number of completed orders since the cat was last active, or since the last automatic offer. */
  private accumTaskCompleteTimes = 0;
  /** Id of the timer that checks the cat's time every second. 0 if it is not running. */
  private timer = 0;
  /** True if the cat was active at the last check. */
  private wasWorking = false;
  /** True if more time should be offered, because the cat has left. */
  private isOfferPending = false;

  get activityData(): FortunateCatData | undefined {
    return PlayerManager.instance?.userData.activityData.fortunateCatData;
  }

  get record(): FortunateCatData | undefined {
    return this.activityData;
  }

  override get displayLevel(): number {
    return this.playLevel;
  }

  override get isParticipated(): boolean {
    return this.activityData?.isParticipated ?? false;
  }

  get rightIsWorking(): boolean {
    return TickManager.timestamp <= (this.activityData?.end ?? 0);
  }

  get hasOpenFreeRight(): boolean {
    return this.activityData?.dailyRight ?? false;
  }

  get showActivity(): boolean {
    return this.levelCanShow && this.isActivityOnline;
  }

  /** Seconds of free time with the cat. */
  get oneRightFreeDuration(): number {
    return MINUTE * packNumber('luckyCatFreeMinutes');
  }

  get oneRightPayDuration(): number {
    return MINUTE * packNumber('luckyCatPaidMinutes');
  }

  /** Number of automatic offers that are left today. */
  get curDayPopLeftPopTimes(): number {
    const most = packNumber('luckyCatOffersADay');
    return TickManager.isTimeToday(PrefUtils.getInt(OFFERS_DAY_KEY)) ? PrefUtils.getInt(OFFERS_KEY, most) : most;
  }

  set curDayPopLeftPopTimes(left: number) {
    PrefUtils.setInt(OFFERS_KEY, left);
    PrefUtils.setInt(OFFERS_DAY_KEY, TickManager.timestamp);
  }

  /** Does nothing, because all event runs share the saved data. */
  override clearOldActivityData(): void {}

  override gameStart(): void {
    super.gameStart();
    this.resetIfNewDay();
    this.wasWorking = this.rightIsWorking;
    this.startTimer();
  }

  /** Allows the daily free time again. An active cat stays. */
  renewDay(): void {
    if (this.activityData) this.activityData.dailyRight = false;
    refreshRedDots(RedDotType.FortunateCat);
  }

  /** Counts a completed order. `level` is the level of its cat, from 1 to 3. */
  countOrder(level: number): void {
    if (this.showActivity) this.firstTaskCompleteFlag = true;
    if (this.rightIsWorking) {
      this.activityData?.countOrder(level);
      return;
    }
    this.accumTaskCompleteTimes++;
    // The player has just tapped to hand in the order. So the window opens only after this touch has ended.
    if (this.isOfferDue) runAfterMove(() => this.isOfferDue && this.autoPopUp());
  }

  /**
   * Starts today's free time. Returns false if this is not possible, for example because the free time was already
   * used.
   */
  takeFreeRight(): boolean {
    const data = this.activityData;
    if (!data || !this.isPlayable || data.dailyRight || this.rightIsWorking) return false;
    Object.assign(data, { dailyRight: true, isInDailyTime: true });
    this.startFree();
    refreshRedDots(RedDotType.FortunateCat);
    return true;
  }

  /** Adds bought time to the remaining time. */
  addRightTime(): void {
    this.addTime(this.oneRightPayDuration);
  }

  /** True if bought time can be delivered. The event does not have to be open. */
  canTake(): boolean {
    return this.activityData !== undefined;
  }

  /** Opens the window with the offer, if this is possible now. Returns true if it opens. */
  autoPopUp(): boolean {
    const isGood = this.isPlayable && this.curDayPopLeftPopTimes > 0 && this.canInterrupt();
    if (!isGood) return false;
    this.curDayPopLeftPopTimes--;
    this.accumTaskCompleteTimes = 0;
    this.open(FortunateCatViewType.NORMAL, () => this.handleOpenPanelReport(true));
    return true;
  }

  /** Handles the end of the cat's time. Returns true if the window with an offer opens. */
  rightOverCheck(): boolean {
    this.reportFortunateOver();
    return this.checkSpecialRightOver();
  }

  /** Offers more time after free time has ended, at most once for each free time. Returns true if the window opens. */
  checkSpecialRightOver(): boolean {
    const data = this.activityData;
    if (!data?.isInDailyTime && !data?.isInForceTime) return false;
    if (data.isInDailyTime) {
      data.isInDailyTime = false;
    } else {
      data.isInForceTime = false;
      this.eventManager?.dispatchEvent(EventName.UPDATE_BUTTONS);
    }
    return this.autoPopUp();
  }

  goToBoard(): void {
    goToBoard();
  }

  handleOpenPanelReport(isAuto: boolean): void {
    this.reportOpenFortunateCatView(isAuto ? '1' : '2', this.hasOpenFreeRight ? '1' : '2');
  }

  reportOpenFortunateCatView(gift_type: string, open_type: string): void {
    trackEvent('luckycat_open', { gift_type, open_type });
  }

  reportClickBuyBtn(button: CatButton): void {
    trackEvent('luckycat_btn_click', { btn_type: String(button) });
  }

  protected override onPlayable(): void {
    this.resetIfNewDay();
    this.startTimer();
  }

  private get isOfferDue(): boolean {
    return !this.rightIsWorking && this.accumTaskCompleteTimes >= packNumber('luckyCatOffersAfter');
  }

  private startFree(): void {
    trackEvent('luckycat_free_start', {});
    this.addTime(this.oneRightFreeDuration);
  }

  private addTime(seconds: number): void {
    const data = this.activityData;
    if (!data) return;
    const isNew = !this.rightIsWorking;
    trackEvent('luckycat_buy', {});
    data.end = Math.max(TickManager.timestamp, data.end) + seconds;
    this.wasWorking = true;
    this.accumTaskCompleteTimes = 0;
    this.startTimer();
    if (isNew) this.eventManager?.dispatchEvent(EventName.UP_FORTUNATE_CAT);
    PlayerManager.sync();
  }

  private startTimer(): void {
    const isNeeded = this.showActivity || this.rightIsWorking;
    if (isNeeded && !this.timer) this.timer = this.timerManager?.loopCall(1, 1, () => this.checkTime()) ?? 0;
  }

  private checkTime(): void {
    if (this.rightIsWorking) return;
    if (this.wasWorking) {
      this.wasWorking = false;
      this.isOfferPending = true;
      this.eventManager?.dispatchEvent(EventName.UP_FORTUNATE_CAT);
      this.reportFortunateOver();
    }
    if (!this.showActivity) {
      this.timerManager?.cancel(this.timer);
      this.timer = 0;
    } else if (this.firstTaskCompleteFlag && !this.isParticipated) {
      this.startFirstTime();
    } else if (this.isOfferPending && (this.checkSpecialRightOver() || this.autoPopUp())) {
      this.isOfferPending = false;
    }
  }

  /**
   * Opens the window that explains the cat, and then starts the first free time. If the window cannot open, the next
   * order tries it again.
   */
  private startFirstTime(): void {
    if (!this.canInterrupt()) return;
    this.firstTaskCompleteFlag = false;
    this.open(FortunateCatViewType.FORCE, () => {
      Object.assign(this.activityData ?? {}, { isParticipated: true, isInForceTime: true });
      this.startFree();
      this.reportOpenFortunateCatView('1', '2');
    });
  }

  /** Opens the window. `onShown` is not called if the window could not open. */
  private open(mode: FortunateCatViewType, onShown: () => void): void {
    const window = Entry.getController('FortunateCatViewController');
    window?.showView(mode, () => window.getView()?.isActive() && onShown());
  }

  private canInterrupt(): boolean {
    return canOpenWindowNow();
  }

  /**
   * Allows the daily free time again if the cat has left on an earlier day. The daily reset is not enough, because the
   * code of the event may be loaded after it.
   */
  private resetIfNewDay(): void {
    const data = this.activityData;
    if (data?.dailyRight && data.end < TickManager.timestamp && !TickManager.isTimeToday(data.end)) this.renewDay();
  }

  private reportFortunateOver(): void {
    const data = this.activityData;
    if (!data?.finishTasksInRighting) return;
    const levels = [data.finshPrimaryTasks, data.finshMiddleTasks, data.finshAdvanceTasks];
    trackEvent('luckycat_effect_over', {
      finish_task_num: data.finishTasksInRighting,
      zhaocai_type: levels.map((value, i) => ({ name: `luckycat0${i + 1}`, value })),
    });
    data.resetOrderCounts();
  }
}

activityRecord('fortunateCatData', () => new FortunateCatData());

const rules = () => Entry.getController('FortunateCatController');
registerRewardHandler(EnRewardType.REWARD_TYPE_FORTUNATE_CAT, {
  canGrant: () => rules()?.canTake() ?? false,
  grant: () => rules()?.addRightTime(),
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    fortunateCatData: FortunateCatData;
  }
}
