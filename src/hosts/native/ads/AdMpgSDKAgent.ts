import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { hearApp, numberOf, tellApp } from '../app';
import { NativeAdSDKAgent } from './NativeAdSDKAgent';

/** The videos of the store 233. */
@registerClass('AdMpgSDKAgent')
export class AdMpgSDKAgent extends NativeAdSDKAgent {
  private spot = RewardAdSpot.None;
  private isWatched = false;

  protected override onInit(): void {
    hearApp('MPG_START_PLAY_REWARD_AD', () => this.began(this.spot));
    hearApp('MPG_WATCH_REWARD_AD_FINISH', (text) => {
      this.isWatched = numberOf(text) > 0;
    });
    hearApp('MPG_WATCH_REWARD_AD_CLOSE', () => this.ended(this.isWatched));
    hearApp('MPG_WATCH_REWARD_AD_FAILED', (errCode) => {
      this.ended(this.isWatched);
      trackEvent('ErrorCode', { errCode, type: 'onError' });
    });
  }

  protected play(spot: RewardAdSpot): void {
    this.spot = spot;
    this.isWatched = false;
    tellApp('shwoVideoAd');
  }
}
