/*
 * Shows video ads on vivo and keeps a video ready in advance. The video object is created at the
 * start, and closing one video loads the next.
 */
import { registerClass } from '#framework/classes/registry';
import { channelSettings } from '#platform/channelSettings';
import type { AdUnit, VideoHost } from '../ads/VideoAd';
import { VideoAdSDKAgent } from '../ads/VideoAdSDKAgent';
import { runtime } from '../runtime';

@registerClass('AdVivoSDKAgent')
export class AdVivoSDKAgent extends VideoAdSDKAgent {
  protected override get host(): VideoHost {
    return runtime.quick;
  }

  protected override get adUnit(): AdUnit {
    return { posId: channelSettings.adUnitId };
  }

  protected override get isReady(): boolean {
    return this.isLoaded;
  }

  /** Creates the video object at the start. vivo then loads the first video automatically. */
  protected override onInit(): void {
    this.createAd();
  }

  /**
   * Does nothing, because loading already begins at the start and after each closing.
   */
  override onLoadAd(): void {}

  protected override onClosed(isEnded: boolean): void {
    super.onClosed(isEnded);
    // Nobody waits for this load, so the closing is finished without it.
    void this.load();
  }
}
