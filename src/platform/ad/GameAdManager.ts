import { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserAdDataModel } from '#data/parts/UserAdDataModel';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import { AnalyticsChannel } from '../analytics/AnalyticsSDKInfo';
import { AnalyticsSpot } from '../analytics/AnalyticsSpot';
import type { PayOrderInfo } from '../pay/PayOrderInfo';
import { RewardAdSpot } from '../RewardAdSpot';
import { SDKManager } from '../SDKManager';
import { type AdCallback, reportAdResult } from './AdSDKAgent';
import { AppEvent } from './AppEvent';

/** Longest time that the loading spinner for a video is visible. */
const SPINNER_SECONDS = 30;
const LOG_PREFIX = '--------------------------showRewardAd: ';
const TOKEN_TYPES: Readonly<Partial<Record<ShopType, string>>> = {
  [ShopType.Coin]: '1',
  [ShopType.Diamond]: '2',
  [ShopType.Power]: '3',
};

const storeCards = () => Entry.getController('StoreHotSaleController');
const save = () => PlayerManager.instance?.userData;

/**
 * Lets the player watch videos for rewards. `getHasVideoByAdSpot` returns whether a `RewardAdSpot` can be used now, and
 * `showRewardAd` shows the video.
 * A spot can have a daily limit. Players with a card that replaces videos get the reward without a video.
 */
@registerClass('GameAdManager')
export class GameAdManager extends BaseManager {
  private readonly adSpinner = new Spinner();
  private readonly paySpinner = new Spinner();
  private spinnerTimer = 0;

  override onGameStart(): void {
    const { Ad, Pay } = SDKManager;
    Ad.videoAdShowFailCall = () => TipsManager.instance?.show('UI_GGfail');
    Ad.onShowLoadAdView = () => this.showLoading();
    Ad.onHideLoadAdView = () => this.hideLoading();
    Ad.onReward = (spot) => this.countVideo(spot);
    Ad.onVipSkipVideoAdCall = () => {
      const resources = save()?.resData;
      if (resources) resources.dailyTaskMaxAdSkipNumber++;
    };
    Pay.onPayLoad = () => this.paySpinner.show();
    Pay.onPayClose = () => this.paySpinner.hide();
    Pay.onPlayerStart = (order) => this.reportPayment(order);
  }

  get AdData(): UserAdDataModel | undefined {
    return save()?.adData;
  }

  /** True if videos are enabled, or if the player can skip them. */
  getHasVideoAd(): boolean {
    return SDKManager.Ad.hasAds || (storeCards()?.canSkipAd() ?? false);
  }

  /**
   * True if videos are enabled or the player can skip them, and the daily limit of this `RewardAdSpot` is not reached.
   */
  getHasVideoByAdSpot(spot: RewardAdSpot): boolean {
    return this.getHasVideoAd() && (this.getSpotLimitTime(spot) === 0 || this.getAdNumberBySpot(spot) > 0);
  }

  /**
   * Number of videos that the player can still watch at this `RewardAdSpot` today. Only valid if the spot has a daily
   * limit.
   */
  getAdNumberBySpot(spot: RewardAdSpot): number {
    return this.getSpotLimitTime(spot) - (this.AdData?.getAdNumBySpot(spot) ?? 0);
  }

  /** Daily limit of videos. 0 if there is none. */
  getSpotLimitTime(spot: RewardAdSpot): number {
    const limits = Entry.getManager('PlayerPayTagManager')?.getPayTagModel()?.adLimitTimes.split('_') ?? [];
    return Number.parseInt(limits[spot - 1] ?? '', 10) || 0;
  }

  /**
   * Calls `callback` with true if the player gets the reward.
   * If `getHasVideoByAdSpot` returns false, `callback` is never called. Check this before you disable a button.
   */
  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    Logger.info(`${LOG_PREFIX}观看前剩余次数 = ${this.getAdNumberBySpot(spot)}`);
    if (this.getHasVideoByAdSpot(spot)) void this.offerAndPlay(spot, callback);
    else TipsManager.instance?.show('ad_loading_01');
  }

  skipRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    reportAdResult(spot, callback, true);
  }

  /** Called on a new day. Resets the number of watched videos. */
  onDayChange(): void {
    this.AdData?.clearAllSpotNum();
    this.announceRemaining();
  }

  /** Returns the kind of a product for the analytics of the DN store. */
  getDnType(productId: string): string {
    return TOKEN_TYPES[ShopModel.getModelById(productId)?.type as ShopType] ?? '999';
  }

  private async offerAndPlay(spot: RewardAdSpot, callback: AdCallback): Promise<void> {
    try {
      await storeCards()?.checkHotSaleViewAdTask();
    } catch (error) {
      Logger.warn('The card that replaces videos could not be offered.', error);
    }
    if (storeCards()?.canSkipAd()) this.skip(spot, callback);
    else SDKManager.Ad.showRewardAd(spot, callback);
  }

  private skip(spot: RewardAdSpot, callback: AdCallback): void {
    const { Ad } = SDKManager;
    this.skipRewardAd(spot, callback);
    trackEvent('ad_end_skip', { ad_name: RewardAdSpot[spot] ?? '', view_complete: true });
    Ad.onReward?.(spot);
    Ad.onVipSkipVideoAdCall?.(true);
    Entry.getManager(EventManager)?.dispatchEvent(AppEvent.AD_END);
  }

  private countVideo(spot: RewardAdSpot): void {
    // If midnight has passed during the video, the new day must start first, so that the video counts for it.
    Entry.getManager('OnGameStartManager')?.loginTimeCount();
    this.AdData?.addAdNumBySpot(spot);
    this.announceRemaining();
    Logger.info(`${LOG_PREFIX}观看后剩余次数 = ${this.getAdNumberBySpot(spot)}`);
  }

  private announceRemaining(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.AD_STATUS_CHANGE, this.AdData?.getVideoSurplus());
  }

  private showLoading(): void {
    this.hideLoading();
    this.adSpinner.show();
    this.spinnerTimer = Entry.getManager(TimerManager)?.delayCall(SPINNER_SECONDS, () => this.hideLoading()) ?? 0;
  }

  private hideLoading(): void {
    if (this.spinnerTimer) Entry.getManager(TimerManager)?.cancel(this.spinnerTimer);
    this.spinnerTimer = 0;
    this.adSpinner.hide();
  }

  private reportPayment({ pId, price, level }: PayOrderInfo): void {
    SDKManager.Analytics.trackEvent(AnalyticsSpot.PayStart)
      .parameter('level_id', String(save()?.level ?? level))
      .parameter('gift_id', String(pId))
      .parameter('gift_price', String(100 * price))
      .parameter('token_type', this.getDnType(String(pId)))
      .flush(AnalyticsChannel.DN);
  }
}

/** A loading spinner. If `show` is called twice, there is still only one. */
class Spinner {
  private handle: number | undefined;

  show(): void {
    this.hide();
    this.handle = LoadingManager.instance?.showLoading();
  }

  hide(): void {
    LoadingManager.instance?.hideLoading(this.handle);
    this.handle = undefined;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.AD_STATUS_CHANGE]: number | undefined;
  }
}
