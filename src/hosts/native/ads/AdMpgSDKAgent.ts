/*
 * Plays a reward video by sending one event to the app and then following the events that come
 * back. `play` stores the spot and clears the result, the finish event sets the result, and the
 * close or failure event hands it to `onEnded`.
 */
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { numberOf, onAppEvent, sendToApp } from '../app';
import { NativeAdSDKAgent } from './NativeAdSDKAgent';

/** Shows the videos of the app store "233". */
@registerClass('AdMpgSDKAgent')
export class AdMpgSDKAgent extends NativeAdSDKAgent {
  private spot = RewardAdSpot.None;
  private isWatched = false;

  protected override onInit(): void {
    onAppEvent('MPG_START_PLAY_REWARD_AD', () => this.onStarted(this.spot));
    onAppEvent('MPG_WATCH_REWARD_AD_FINISH', (text) => {
      this.isWatched = numberOf(text) > 0;
    });
    onAppEvent('MPG_WATCH_REWARD_AD_CLOSE', () => this.onEnded(this.isWatched));
    // A failure that comes after a positive finish event still counts as watched, since
    // `isWatched` is passed on and not false.
    onAppEvent('MPG_WATCH_REWARD_AD_FAILED', (errCode) => {
      this.onEnded(this.isWatched);
      trackEvent('ErrorCode', { errCode, type: 'onError' });
    });
  }

  protected play(spot: RewardAdSpot): void {
    this.spot = spot;
    this.isWatched = false;
    if (!sendToApp('shwoVideoAd')) this.onEnded(false);
  }
}
