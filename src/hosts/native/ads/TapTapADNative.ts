import { Logger } from '#framework/host/Logger';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { SDKManager } from '#platform/SDKManager';
import { onAppEvent, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';

/** The native calls for videos of TapTap, on Android. */
export class TapTapADNative {
  private static readonly pendingResult = new PendingAnswer(false);

  static onInit(): void {
    onAppEvent('TAP_TAP_AD_CALL', (text) => TapTapADNative.pendingResult.answer(text === '1'));
    onAppEvent('TAP_TAP_AD_SHOW', () => {
      SDKManager.Ad.onHideLoadAdView?.();
      // The player leaves the game for the video, so the return from it does not count as a return from a payment.
      SDKManager.Pay.isInAdCall = true;
    });
  }

  static showVideoAd({ spot, id }: { spot: RewardAdSpot; id: number }, callback: (watched: boolean) => void): void {
    const adSpace = JSON.stringify({ spot: RewardAdSpot[spot], id });
    Logger.info('Taptap showVideoAd', adSpace);
    TapTapADNative.pendingResult.onAnswer(callback);
    if (!tryCallApp({ Android: ['ad/TapAdSDKManager', 'showVideoAd'] }, adSpace))
      TapTapADNative.pendingResult.answer(false);
  }
}
