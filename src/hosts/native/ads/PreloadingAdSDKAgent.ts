import { TIMER_HANDLER_INVALID, TimerManager } from '#framework/TimerManager';
import type { AdCallback } from '#platform/ad/AdSDKAgent';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { NativeAdSDKAgent } from './NativeAdSDKAgent';

/** Networks whose videos have to be there before one can be offered. */
export abstract class PreloadingAdSDKAgent extends NativeAdSDKAgent {
  private failures = 0;
  private retry = TIMER_HANDLER_INVALID;

  /** Seconds before the next try after so many failures; nothing gives up. */
  protected abstract pauseAfter(failures: number): number | undefined;
  protected abstract load(done: (loaded: boolean) => void): void;

  override onLoadAd(): void {
    this.load((loaded) => {
      if (!loaded) this.tryLater();
    });
  }

  override showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.failures = 0;
    super.showRewardAd(spot, callback);
  }

  protected override ended(watched: boolean): void {
    super.ended(watched);
    this.onLoadAd();
  }

  private tryLater(): void {
    const pause = this.pauseAfter(++this.failures);
    const timers = TimerManager.instance;
    timers?.cancel(this.retry);
    if (pause !== undefined) this.retry = timers?.delayCall(pause, () => this.onLoadAd()) ?? TIMER_HANDLER_INVALID;
  }
}
