/*
 * Shows reward videos through `DnNative` and asks it whether one is ready. `DnNative` takes a
 * single callback, for the end, so the start is reported just before the request.
 */
import { registerClass } from '#framework/classes/registry';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { DnNative } from '../bridges/DnNative';
import { NativeAdSDKAgent } from './NativeAdSDKAgent';

@registerClass('AdDNSDKAgent')
export class AdDNSDKAgent extends NativeAdSDKAgent {
  override isRewardAdReady(spot: RewardAdSpot): boolean {
    return DnNative.isVideoAdReady(spot);
  }

  protected play(spot: RewardAdSpot): void {
    this.onStarted(spot);
    DnNative.showVideoAd(spot, (watched) => this.onEnded(watched));
  }
}
