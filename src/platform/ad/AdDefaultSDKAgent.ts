import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import type { RewardAdSpot } from '../RewardAdSpot';
import { SDKManager } from '../SDKManager';
import { type AdCallback, AdSDKAgent, reportAdResult } from './AdSDKAgent';

/** Shows a window with a countdown instead of a video, because web pages have no ad network. */
@registerClass('AdDefaultSDKAgent')
export class AdDefaultSDKAgent extends AdSDKAgent {
  override readonly isSimulated = true;

  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    void this.play(spot, callback);
  }

  private async play(spot: RewardAdSpot, callback: AdCallback): Promise<void> {
    const screen = Entry.getController('PlayVideoViewController');
    const onStart = () => {
      SDKManager.Ad.onHideLoadAdView?.();
      this.onStarted(spot);
    };
    reportAdResult(spot, callback, (await screen?.play(onStart)) ?? false);
  }
}
