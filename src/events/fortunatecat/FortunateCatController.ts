import { BaseActivityController } from '#activity/BaseActivityController';
import { goToBoard } from '#activity/kit/goToBoard';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { registerRewardHandler } from '#common/rewards/rewardHandlers';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { EnActivityType, EnRewardType } from '#schema/pb';
import { FortunateCatData } from './FortunateCatData';

/** How the offer opens: to choose from, or to tell of the first time that everybody gets. */
export enum FortunateCatViewType {
  NORMAL = 1,
  FORCE = 2,
}

/** Which button was tapped. */
export enum CatButton {
  Free = 1,
  Buy = 2,
  Extend = 3,
}

const MINUTE = 60;
const [OFFERS, OFFERS_DAY] = ['fortunate_cat_offers', 'fortunate_cat_offers_day'] as const;

/**
 * The rules of the lucky cat. For a while it sits on the orders of the main board, and each pays a gift more. Some minutes
 * a day are free, and so is the first time of all; more can be bought, and bought time always counts in full.
 */
@controller('FortunateCatController')
export class FortunateCatController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_FORTUNATE_CAT;
  /** An order was done while the event shows: the first time may begin. */
  firstTaskCompleteFlag = false;
  /** Orders without the cat since it was offered last. */
  private accumTaskCompleteTimes = 0;
  /** Looks each second what the cat's clock brings; 0 while there is nothing to wait for. */
  private watch = 0;
  /** The cat was there a second ago. */
  private wasWorking = false;
  /** Since the cat has left, nothing was offered yet. */
  private isEndUntold = false;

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

  /** Seconds. */
  get oneRightFreeDuration(): number {
    return MINUTE * packNumber('luckyCatFreeMinutes');
  }

  get oneRightPayDuration(): number {
    return MINUTE * packNumber('luckyCatPaidMinutes');
  }

  /** Times that the cat may still be offered today. */
  get curDayPopLeftPopTimes(): number {
    const most = packNumber('luckyCatOffersADay');
    return TickManager.isTimeToday(PrefUtils.getInt(OFFERS_DAY)) ? PrefUtils.getInt(OFFERS, most) : most;
  }

  set curDayPopLeftPopTimes(left: number) {
    PrefUtils.setInt(OFFERS, left);
    PrefUtils.setInt(OFFERS_DAY, TickManager.timestamp);
  }

  /** The record is the same for all runs. */
  override clearOldActivityData(): void {}

  override gameStart(): void {
    super.gameStart();
    this.forgetYesterday();
    this.wasWorking = this.rightIsWorking;
    this.follow();
  }

  /** A new day has begun: what runs goes on. */
  renewDay(): void {
    if (this.activityData) this.activityData.dailyRight = false;
    refreshRedDots(RedDotType.FortunateCat);
  }

  /** An order of the main board is done; `level` is that of its cat. */
  countOrder(level: number): void {
    if (this.showActivity) this.firstTaskCompleteFlag = true;
    if (this.rightIsWorking) {
      this.activityData?.countOrder(level);
      return;
    }
    this.accumTaskCompleteTimes++;
    // It is the player's own tap that hands an order in.
    if (this.isOfferDue) runAfterMove(() => this.isOfferDue && this.autoPopUp());
  }

  /** Today's free time. False when it was taken, or the cat is there already. */
  takeFreeRight(): boolean {
    const data = this.activityData;
    if (!data || !this.isPlayable || data.dailyRight || this.rightIsWorking) return false;
    Object.assign(data, { dailyRight: true, isInDailyTime: true });
    this.startFree();
    refreshRedDots(RedDotType.FortunateCat);
    return true;
  }

  /** Bought time has arrived: it begins now, or follows what is left. */
  addRightTime(): void {
    this.extend(this.oneRightPayDuration);
  }

  /** Bought time is taken whatever event runs. */
  canTake(): boolean {
    return this.activityData !== undefined;
  }

  /** Offers more time, if this is a good moment. */
  autoPopUp(): boolean {
    const isGood = this.isPlayable && this.curDayPopLeftPopTimes > 0 && this.canInterrupt();
    if (!isGood) return false;
    this.curDayPopLeftPopTimes--;
    this.accumTaskCompleteTimes = 0;
    this.open(FortunateCatViewType.NORMAL, () => this.handleOpenPanelReport(true));
    return true;
  }

  /** The cat has left while nobody looked. */
  rightOverCheck(): boolean {
    this.reportFortunateOver();
    return this.checkSpecialRightOver();
  }

  /** The end of a free time is told once, with an offer. */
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
    this.forgetYesterday();
    this.follow();
  }

  private get isOfferDue(): boolean {
    return !this.rightIsWorking && this.accumTaskCompleteTimes >= packNumber('luckyCatOffersAfter');
  }

  private startFree(): void {
    trackEvent('luckycat_free_start', {});
    this.extend(this.oneRightFreeDuration);
  }

  private extend(seconds: number): void {
    const data = this.activityData;
    if (!data) return;
    const isNew = !this.rightIsWorking;
    trackEvent('luckycat_buy', {});
    data.end = Math.max(TickManager.timestamp, data.end) + seconds;
    this.wasWorking = true;
    this.accumTaskCompleteTimes = 0;
    this.follow();
    if (isNew) this.eventManager?.dispatchEvent(EventName.UP_FORTUNATE_CAT);
    PlayerManager.sync();
  }

  private follow(): void {
    const isNeeded = this.showActivity || this.rightIsWorking;
    if (isNeeded && !this.watch) this.watch = this.timerManager?.loopCall(1, 1, () => this.look()) ?? 0;
  }

  private look(): void {
    if (this.rightIsWorking) return;
    if (this.wasWorking) {
      this.wasWorking = false;
      this.isEndUntold = true;
      this.eventManager?.dispatchEvent(EventName.UP_FORTUNATE_CAT);
      this.reportFortunateOver();
    }
    if (!this.showActivity) {
      this.timerManager?.cancel(this.watch);
      this.watch = 0;
    } else if (this.firstTaskCompleteFlag && !this.isParticipated) {
      this.giveFirst();
    } else if (this.isEndUntold && (this.checkSpecialRightOver() || this.autoPopUp())) {
      this.isEndUntold = false;
    }
  }

  /** After his first order everybody gets to know the cat. */
  private giveFirst(): void {
    const data = this.activityData;
    if (!data || !this.canInterrupt()) return;
    Object.assign(data, { isParticipated: true, isInForceTime: true });
    this.firstTaskCompleteFlag = false;
    this.startFree();
    this.open(FortunateCatViewType.FORCE, () => this.reportOpenFortunateCatView('1', '2'));
  }

  private open(mode: FortunateCatViewType, onShown: () => void): void {
    Entry.getController('FortunateCatViewController')?.showView(mode, onShown);
  }

  private canInterrupt(): boolean {
    return canOpenWindowNow();
  }

  /** The code may have come after the day had begun. */
  private forgetYesterday(): void {
    const data = this.activityData;
    if (data?.dailyRight && data.end < TickManager.timestamp && !TickManager.isTimeToday(data.end)) this.renewDay();
  }

  private reportFortunateOver(): void {
    const data = this.activityData;
    if (!data?.finishTasksInRighting) return;
    const levels = [data.finshPrimaryTasks, data.finshMiddleTasks, data.finshAdvanceTasks];
    trackEvent('luckycat_effect_over', {
      finish_task_num: data.finishTasksInRighting,
      zhaocai_type: JSON.stringify(levels.map((value, i) => ({ name: `luckycat0${i + 1}`, value }))),
    });
    data.forgetOrders();
  }
}

activityRecord('fortunateCatData', () => new FortunateCatData());

const rules = () => Entry.getController('FortunateCatController');
registerRewardHandler(EnRewardType.REWARD_TYPE_FORTUNATE_CAT, {
  canTake: () => rules()?.canTake() ?? false,
  take: () => rules()?.addRightTime(),
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    fortunateCatData: FortunateCatData;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    FortunateCatController: FortunateCatController;
  }
}
