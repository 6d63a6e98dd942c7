/*
 * Connects the preloading of the base class with `ToBidNative`: a video is loaded, offered when
 * ready, played, and the next one is loaded after it ends. Without an app id or `adUnitId` the
 * agent is off, and then it neither starts the network nor loads anything.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import type { AdSDKInfo } from '#platform/ad/AdSDKInfo';
import { channelSettings } from '#platform/channelSettings';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { PreloadingAdSDKAgent } from './PreloadingAdSDKAgent';
import { ToBidNative } from './ToBidNative';

const RETRY_SECONDS = 3;
const MAX_RETRIES = 6;

@registerClass('AdToBidSDKAgent')
export class AdToBidSDKAgent extends PreloadingAdSDKAgent {
  private appId = '';

  override get isOff(): boolean {
    return !this.appId || !channelSettings.adUnitId;
  }

  override isRewardAdReady(): boolean {
    return ToBidNative.isRewardAdReady(channelSettings.adUnitId);
  }

  override setUserId(uid: string): void {
    if (!this.isOff) ToBidNative.setUserId(uid, channelSettings.adUnitId);
  }

  protected override onInit({ appId, appKey }: AdSDKInfo): void {
    // Must come before the check of `isOff`, which reads this field. Otherwise the agent would
    // count as off here even with complete settings.
    this.appId = appId;
    if (this.isOff) Logger.warn('There are no videos, because the settings lack "adAppId" or "adUnitId".');
    else ToBidNative.init(appId, appKey);
  }

  /** Returns a longer delay after each failure, and undefined after `MAX_RETRIES`. */
  protected retryDelay(failures: number): number | undefined {
    // With 3 seconds and 6 retries the pauses are 3, 6, 9, 12, 15 and 18 seconds, 63 in all, and
    // the seventh failure ends the attempts. The base class sets the count back to 0 when a video
    // is requested.
    return failures <= MAX_RETRIES ? RETRY_SECONDS * failures : undefined;
  }

  protected load(done: (loaded: boolean) => void): void {
    if (!this.isOff) ToBidNative.loadRewardAd(channelSettings.adUnitId, done);
  }

  protected play(spot: RewardAdSpot): void {
    ToBidNative.showRewardAd(
      channelSettings.adUnitId,
      () => this.onStarted(spot),
      (watched) => this.onEnded(watched),
    );
  }
}
