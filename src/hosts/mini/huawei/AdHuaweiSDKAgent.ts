import { GameUtils } from '#framework/GameUtils';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { channelSettings } from '#platform/channelSettings';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { VideoHost, VideoPlace } from '../ads/VideoAd';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';
import { runtime } from '../runtime';

/** Seconds that a loaded video can still be shown. */
const FRESH = 3600;

@registerClass('AdHuaweiSDKAgent')
export class AdHuaweiSDKAgent extends VideoAdSDKAgent {
  protected override readonly mostLoads = 10;
  protected override readonly endsOnError = true;
  protected override readonly retries = false;
  private loadedAt = 0;

  protected override get host(): VideoHost {
    return runtime.quick;
  }

  protected override get place(): VideoPlace {
    const { adUnitId, adTestUnitId } = channelSettings;
    return { adUnitId: GameUtils.isTest() && adTestUnitId ? adTestUnitId : adUnitId };
  }

  protected override get isReady(): boolean {
    return this.isLoaded && TickManager.timestamp - this.loadedAt <= FRESH;
  }

  override onLoadAd(): void {
    this.open();
    if (!this.isLoaded) void this.load();
  }

  protected override loaded(): void {
    this.loads = 0;
    this.loadStart = 0;
    this.loadedAt = TickManager.timestamp;
    super.loaded();
  }

  /** The next one comes while this one plays. */
  protected override began(spot: RewardAdSpot): void {
    super.began(spot);
    void this.load();
  }
}
