import { registerClass } from '#framework/classes/registry';
import type { EventParameters } from '#framework/hooks/trackEvent';
import { ports } from '#framework/host/ports';
import type { AdCallback } from '#platform/ad/AdSDKAgent';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { VideoHost } from '../ads/VideoAd';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';
import type { RuntimeError } from '../MiniGame';
import { runtime } from '../runtime';

/** Minimum time between two loads. `LOADING_PAUSE_SECONDS` applies while a load has no result yet. */
const MIN_PAUSE_SECONDS = 3;
const LOADING_PAUSE_SECONDS = 30;

/** Shows videos on OPPO. Leaves a pause between two loads. */
@registerClass('AdOppoSDKAgent')
export class AdOppoSDKAgent extends VideoAdSDKAgent {
  protected override readonly maxLoads = Number.POSITIVE_INFINITY;
  protected override readonly failsOnError = true;
  protected override readonly loadsAgainOnError = false;
  /** Start time of the last load, in milliseconds of `ports.clock`. */
  private loadStart = 0;

  protected override get host(): VideoHost {
    return runtime.quick;
  }

  protected override get isReady(): boolean {
    return this.isLoaded;
  }

  protected override onInit(): void {
    this.createAd();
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
    if (seconds < (this.isLoading ? LOADING_PAUSE_SECONDS : MIN_PAUSE_SECONDS)) return;
    this.loadStart = ports.clock.now();
    await super.load();
  }

  protected override errorEvent({ errCode = -1 }: RuntimeError): EventParameters {
    return { errCode: `${errCode}_incentive`, type: 'showError' };
  }

  /** Does not call `videoAdShowCall`, because `showRewardAd` has already done so. */
  protected override onStarted(): void {
    this.onVideoStart?.();
  }

  protected override onClosed(isEnded: boolean): void {
    super.onClosed(isEnded);
    void this.load();
  }
}
