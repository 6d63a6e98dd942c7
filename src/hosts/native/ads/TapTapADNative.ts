import { Logger } from '#framework/Logger';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { SDKManager } from '#platform/SDKManager';
import { askApp, hearApp } from '../app';
import { Waiting } from '../Waiting';

/** The videos of TapTap, on Android. */
export class TapTapADNative {
  private static readonly waiting = new Waiting(false);

  static onInit(): void {
    hearApp('TAP_TAP_AD_CALL', (text) => TapTapADNative.waiting.answer(text === '1'));
    hearApp('TAP_TAP_AD_SHOW', () => {
      SDKManager.Ad.onHideLoadAdView?.();
      // When the app comes back from the video, nothing was paid.
      SDKManager.Pay.isInAdCall = true;
    });
  }

  static showVideoAd({ spot, id }: { spot: RewardAdSpot; id: number }, callback: (watched: boolean) => void): void {
    const place = JSON.stringify({ spot: RewardAdSpot[spot], id });
    Logger.info('Taptap showVideoAd', place);
    TapTapADNative.waiting.for(callback);
    if (!askApp({ Android: ['ad/TapAdSDKManager', 'showVideoAd'] }, place)) TapTapADNative.waiting.answer(false);
  }
}
