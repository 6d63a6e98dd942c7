import { registerClass } from '#framework/registry';
import type { AdSDKInfo } from '#platform/ad/AdSDKInfo';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { PreloadingAdSDKAgent } from './PreloadingAdSDKAgent';
import { TopOnNative } from './TopOnNative';

const PAUSE = 3;

/** No build has it at present. */
@registerClass('AdTopOnSDKAgent')
export class AdTopOnSDKAgent extends PreloadingAdSDKAgent {
  override isRewardAdReady(): boolean {
    return TopOnNative.isRewardAdReady();
  }

  protected override onInit({ appId, appKey }: AdSDKInfo): void {
    TopOnNative.init(appId, appKey);
  }

  protected pauseAfter(): number {
    return PAUSE;
  }

  protected load(done: (loaded: boolean) => void): void {
    TopOnNative.loadRewardAd(done);
  }

  protected play(spot: RewardAdSpot): void {
    TopOnNative.showRewardAd(
      () => this.began(spot),
      (watched) => this.ended(watched),
    );
  }
}
