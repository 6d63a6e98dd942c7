import { ports } from '#framework/ports';
import { registerClass } from '#framework/registry';
import type { EventParameters } from '#framework/trackEvent';
import type { AdCallback } from '#platform/ad/AdSDKAgent';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { VideoHost } from '../ads/VideoAd';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';
import type { RuntimeError } from '../MiniGame';
import { runtime } from '../runtime';

/** Seconds between two loads; longer while one may still bring a video. */
const PAUSE = 3;
const LONG_PAUSE = 30;

/** This runtime refuses to load often. */
@registerClass('AdOppoSDKAgent')
export class AdOppoSDKAgent extends VideoAdSDKAgent {
  protected override readonly mostLoads = Number.POSITIVE_INFINITY;
  protected override readonly endsOnError = true;
  protected override readonly retries = false;

  protected override get host(): VideoHost {
    return runtime.quick;
  }

  protected override get isReady(): boolean {
    return this.isLoaded;
  }

  protected override onInit(): void {
    this.open();
  }

  override onLoadAd(): void {
    void this.load();
  }

  override showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.videoAdShowCall?.(spot);
    super.showRewardAd(spot, callback);
  }

  protected override async load(): Promise<void> {
    const seconds = Math.round((ports.clock.now() - this.loadStart) / 1000);
    if (seconds < (this.isLoading ? LONG_PAUSE : PAUSE)) return;
    await super.load();
  }

  protected override isStale(): boolean {
    return false;
  }

  protected override errorEvent({ errCode = -1 }: RuntimeError): EventParameters {
    return { errCode: `${errCode}_incentive`, type: 'showError' };
  }

  /** Told when the player asked. */
  protected override began(): void {}

  protected override closed(isEnded: boolean): void {
    super.closed(isEnded);
    void this.load();
  }
}
