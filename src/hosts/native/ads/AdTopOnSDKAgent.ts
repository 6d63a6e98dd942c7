/*
 * Loads and plays reward videos through `TopOnNative`, while the base class requests the next
 * video whenever one has ended and repeats failed loads.
 */
import { registerClass } from '#framework/classes/registry';
import type { AdSDKInfo } from '#platform/ad/AdSDKInfo';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { PreloadingAdSDKAgent } from './PreloadingAdSDKAgent';
import { TopOnNative } from './TopOnNative';

const RETRY_SECONDS = 3;

/** Shows videos of the network TopOn. Not used in any build at present. */
@registerClass('AdTopOnSDKAgent')
export class AdTopOnSDKAgent extends PreloadingAdSDKAgent {
  override isRewardAdReady(): boolean {
    return TopOnNative.isRewardAdReady();
  }

  protected override onInit({ appId, appKey }: AdSDKInfo): void {
    TopOnNative.init(appId, appKey);
  }

  /**
   * The pause does not depend on the number of failures and is never undefined, so while loading
   * keeps failing, attempts go on without a limit, each 3 seconds after the last failure.
   */
  protected retryDelay(): number {
    return RETRY_SECONDS;
  }

  protected load(done: (loaded: boolean) => void): void {
    TopOnNative.loadRewardAd(done);
  }

  protected play(spot: RewardAdSpot): void {
    TopOnNative.showRewardAd(
      () => this.onStarted(spot),
      (watched) => this.onEnded(watched),
    );
  }
}
