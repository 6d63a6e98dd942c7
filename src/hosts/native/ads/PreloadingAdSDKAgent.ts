import { TIMER_HANDLER_INVALID, TimerManager } from '#framework/time/TimerManager';
import type { AdCallback } from '#platform/ad/AdSDKAgent';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { NativeAdSDKAgent } from './NativeAdSDKAgent';

/** Base class for ad networks whose videos must be loaded before they can be offered. */
export abstract class PreloadingAdSDKAgent extends NativeAdSDKAgent {
  private failures = 0;
  private retryTimer = TIMER_HANDLER_INVALID;

  /** Seconds until the next attempt after this many failures. undefined to stop trying. */
  protected abstract retryDelay(failures: number): number | undefined;
  protected abstract load(done: (loaded: boolean) => void): void;

  override onLoadAd(): void {
    this.load((loaded) => {
      if (!loaded) this.scheduleRetry();
    });
  }

  override showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.failures = 0;
    super.showRewardAd(spot, callback);
  }

  protected override onEnded(watched: boolean): void {
    super.onEnded(watched);
    this.onLoadAd();
  }

  private scheduleRetry(): void {
    const pause = this.retryDelay(++this.failures);
    const timers = TimerManager.instance;
    timers?.cancel(this.retryTimer);
    if (pause !== undefined) this.retryTimer = timers?.delayCall(pause, () => this.onLoadAd()) ?? TIMER_HANDLER_INVALID;
  }
}
