/*
 * Loads and shows reward videos by calling `TopOnHelper`, and turns the app's events into
 * callbacks. `init` registers the listeners once, and each later request replaces the callback
 * that they use. `helper` names no Android method, so there loading and showing report false at
 * once, and no video is ever ready.
 */
import { channelSettings } from '#platform/channelSettings';
import { callApp, numberOf, onAppEvent, tryCallApp } from '../app';

const helper = (method: string) => ({ iOS: ['TopOnHelper', method] }) as const;

/** The native calls of the ad network TopOn, on iOS. */
export class TopOnNative {
  private static onLoad: ((loaded: boolean) => void) | undefined;
  private static onStart: (() => void) | undefined;
  private static onReward: ((watched: boolean) => void) | undefined;

  static init(appId: string, appKey: string): void {
    callApp(helper('initWithAppId:appKey:'), appId, appKey);
    onAppEvent('TOPON_REWARD_AD_LOAD_RESULT', (text) => TopOnNative.onLoad?.(numberOf(text) > 0));
    onAppEvent('TOPON_START_PLAY_REWARD_AD', () => TopOnNative.onStart?.());
    // This event is what ends a video that has started, because no close event is listened to. The
    // text '1' reports it as watched, while '0' or a text without a number reports false.
    onAppEvent('TOPON_WATCH_REWARD_AD_FINISH', (text) => TopOnNative.onReward?.(numberOf(text) > 0));
  }

  static loadRewardAd(callback: (loaded: boolean) => void): void {
    TopOnNative.onLoad = callback;
    if (!tryCallApp(helper('loadRewardAdWithPlacementId:'), channelSettings.adUnitId)) callback(false);
  }

  static isRewardAdReady(): boolean {
    return callApp(helper('isRewardAdReadyWithPlacementId:'), channelSettings.adUnitId) === true;
  }

  static showRewardAd(onStart: () => void, onReward: (watched: boolean) => void): void {
    Object.assign(TopOnNative, { onStart, onReward });
    if (!tryCallApp(helper('showRewardAdWithPlacementId:'), channelSettings.adUnitId)) onReward(false);
  }
}
