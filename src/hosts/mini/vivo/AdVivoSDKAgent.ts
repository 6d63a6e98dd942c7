import { registerClass } from '#framework/registry';
import { channelSettings } from '#platform/channelSettings';
import type { VideoHost, VideoPlace } from '../ads/VideoAd';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';
import { runtime } from '../runtime';

@registerClass('AdVivoSDKAgent')
export class AdVivoSDKAgent extends VideoAdSDKAgent {
  protected override get host(): VideoHost {
    return runtime.quick;
  }

  protected override get place(): VideoPlace {
    return { posId: channelSettings.adUnitId };
  }

  protected override get isReady(): boolean {
    return this.isLoaded;
  }

  /** The first video comes by itself. */
  protected override onInit(): void {
    this.open();
  }

  override onLoadAd(): void {}

  protected override isStale(): boolean {
    return false;
  }

  protected override closed(isEnded: boolean): void {
    super.closed(isEnded);
    void this.load();
  }
}
