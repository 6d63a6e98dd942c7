/*
 * Plays reward videos through the quick-game runtime, with loading and showing left to the base
 * class. Each finished load is stamped with its time, and `isReady` compares that stamp with the
 * current one. The next load begins when a video starts, not when it closes.
 */
import { registerClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { channelSettings } from '#platform/channelSettings';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { AdUnit, VideoHost } from '../ads/VideoAd';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';
import { runtime } from '../runtime';

/** Seconds after which a loaded video expires. */
const MAX_AGE_SECONDS = 3600;

@registerClass('AdHuaweiSDKAgent')
export class AdHuaweiSDKAgent extends VideoAdSDKAgent {
  protected override readonly maxLoads = 10;
  protected override readonly failsOnError = true;
  protected override readonly loadsAgainOnError = false;
  private loadedAt = 0;

  protected override get host(): VideoHost {
    return runtime.quick;
  }

  protected override get adUnit(): AdUnit {
    const { adUnitId, adTestUnitId } = channelSettings;
    // The test unit is used only if `isTest()` holds and a test id is configured. Otherwise the
    // normal unit applies.
    return { adUnitId: GameUtils.isTest() && adTestUnitId ? adTestUnitId : adUnitId };
  }

  protected override get isReady(): boolean {
    // A video loaded at 1000 is ready up to and including 4600.
    return this.isLoaded && TickManager.timestamp - this.loadedAt <= MAX_AGE_SECONDS;
  }

  override onLoadAd(): void {
    this.createAd();
    if (!this.isLoaded) void this.load();
  }

  protected override onLoaded(): void {
    this.loadedAt = TickManager.timestamp;
    super.onLoaded();
  }

  /** Loads the next video while this one plays. */
  protected override onStarted(spot: RewardAdSpot): void {
    super.onStarted(spot);
    void this.load();
  }
}
