import { ShopModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { UserAdDataModel } from '#data/parts/UserAdDataModel';
import { ShopType } from '#data/ShopType';
import { BaseManager } from '#framework/BaseManager';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import { AnalyticsChannel } from '../analytics/AnalyticsSDKInfo';
import { AnalyticsSpot } from '../analytics/AnalyticsSpot';
import type { PayOrderInfo } from '../pay/PayOrderInfo';
import { RewardAdSpot } from '../RewardAdSpot';
import { SDKManager } from '../SDKManager';
import { type AdCallback, reportAdResult } from './AdSDKAgent';
import { AppEvent } from './AppEvent';

/** Seconds until the spinner of a video that never comes gives the game back. */
const PATIENCE = 30;
const LINE = '--------------------------showRewardAd: ';
const TOKENS: Readonly<Partial<Record<ShopType, string>>> = {
  [ShopType.Coin]: '1',
  [ShopType.Diamond]: '2',
  [ShopType.Power]: '3',
};

const cards = () => Entry.getController('StoreHotSaleController');
const save = () => PlayerManager.instance?.userData;

/**
 * Where features offer a reward for a video: `getHasVideoByAdSpot` says whether the button shows, `showRewardAd` whether
 * the reward is due. Each spot has a limit a day; who has a card against videos gets the reward at once.
 */
@registerClass('GameAdManager')
export class GameAdManager extends BaseManager {
  private readonly adSpinner = new Spinner();
  private readonly paySpinner = new Spinner();
  private patience = 0;

  override onGameStart(): void {
    const { Ad, Pay } = SDKManager;
    Ad.videoAdShowFailCall = () => TipsManager.instance?.show('UI_GGfail');
    Ad.onShowLoadAdView = () => this.showLoading();
    Ad.onHideLoadAdView = () => this.hideLoading();
    Ad.onReward = (spot) => this.count(spot);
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

  /** Videos are shown here, or the player need not watch them. */
  getHasVideoAd(): boolean {
    return SDKManager.Ad.hasAds || (cards()?.canSkipAd() ?? false);
  }

  /** A button for a video here makes sense now. */
  getHasVideoByAdSpot(spot: RewardAdSpot): boolean {
    return this.getHasVideoAd() && (this.getSpotLimitTime(spot) === 0 || this.getAdNumberBySpot(spot) > 0);
  }

  /** How many are left today; of a spot without a limit this is below 0. */
  getAdNumberBySpot(spot: RewardAdSpot): number {
    return this.getSpotLimitTime(spot) - (this.AdData?.getAdNumBySpot(spot) ?? 0);
  }

  /** A day; 0 is no limit. */
  getSpotLimitTime(spot: RewardAdSpot): number {
    const limits = Entry.getManager('PlayerPayTagManager')?.getPayTagModel()?.adLimitTimes.split('_') ?? [];
    return Number.parseInt(limits[spot - 1] ?? '', 10) || 0;
  }

  /**
   * `callback` is told whether the reward is due. It is never called when no video is left for today: whoever locks a
   * button meanwhile asks `getHasVideoByAdSpot` first.
   */
  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    Logger.info(`${LINE}观看前剩余次数 = ${this.getAdNumberBySpot(spot)}`);
    if (this.getHasVideoByAdSpot(spot)) void this.offerAndPlay(spot, callback);
    else TipsManager.instance?.show('ad_loading_01');
  }

  skipRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    reportAdResult(spot, callback, true);
  }

  /** A new day has its own videos. */
  onDayChange(): void {
    this.AdData?.clearAllSpotNum();
    this.tellSurplus();
  }

  /** What a purchase brings, in the words of one channel's analytics. */
  getDnType(productId: string): string {
    return TOKENS[ShopModel.getModelById(productId)?.type as ShopType] ?? '999';
  }

  private async offerAndPlay(spot: RewardAdSpot, callback: AdCallback): Promise<void> {
    try {
      await cards()?.checkHotSaleViewAdTask();
    } catch (error) {
      Logger.warn('The card against videos could not be offered.', error);
    }
    if (cards()?.canSkipAd()) this.skip(spot, callback);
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

  private count(spot: RewardAdSpot): void {
    // A video watched over midnight belongs to the new day.
    Entry.getManager('OnGameStartManager')?.loginTimeCount();
    this.AdData?.addAdNumBySpot(spot);
    this.tellSurplus();
    Logger.info(`${LINE}观看后剩余次数 = ${this.getAdNumberBySpot(spot)}`);
  }

  private tellSurplus(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.AD_STATUS_CHANGE, this.AdData?.getVideoSurplus());
  }

  private showLoading(): void {
    this.hideLoading();
    this.adSpinner.show();
    this.patience = Entry.getManager(TimerManager)?.delayCall(PATIENCE, () => this.hideLoading()) ?? 0;
  }

  private hideLoading(): void {
    if (this.patience) Entry.getManager(TimerManager)?.cancel(this.patience);
    this.patience = 0;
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

/** One spinner at a time. */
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

declare module '#framework/Managers' {
  interface Managers {
    GameAdManager: GameAdManager;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.AD_STATUS_CHANGE]: number | undefined;
  }
}
