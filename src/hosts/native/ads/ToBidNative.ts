/*
 * Loads and shows reward videos in two ways: on Android by sending events to the app, on iOS by
 * calling `ToBidHelper`. On both, the results come back as events. `init` registers the listeners,
 * and `loadRewardAd` and `showRewardAd` store the callbacks that those listeners use. All state is
 * static, so there is one load and one video at a time, and a newer request replaces the callbacks
 * of the older one.
 */
import { callApp, isAndroid, numberOf, onAppEvent, sendToApp, tryCallApp } from '../app';

export enum ToBidEvent {
  SetTobidParameter = 'setTobidParameter',
  RewardAdLoadResult = 'TOBID_REWARD_AD_LOAD_RESULT',
  ShowRewardAdStart = 'TOBID_START_PLAY_REWARD_AD',
  RewardAdFinish = 'TOBID_WATCH_REWARD_AD_FINISH',
  RewardAdClose = 'TOBID_WATCH_REWARD_AD_CLOSE',
  ShowRewardAd = 'showRewardAd',
  LoadRewardAd = 'loadRewardAd',
}

const helper = (method: string) => ({ iOS: ['ToBidHelper', method] }) as const;

/** The native calls of the ad network ToBid. */
export class ToBidNative {
  private static appId = '';
  private static userId = '';
  private static canReward = false;
  /**
   * Used because `isRewardAdReady` does not ask the app on Android. A successful load sets it and
   * showing a video clears it, while a failed load leaves it as it was.
   */
  private static androidIsReady = false;
  private static onLoad: ((loaded: boolean) => void) | undefined;
  private static onStart: (() => void) | undefined;
  private static onClose: ((watched: boolean) => void) | undefined;

  static init(appId: string, _appKey: string): void {
    ToBidNative.appId = appId;
    onAppEvent(ToBidEvent.RewardAdLoadResult, (text) => {
      const isLoaded = numberOf(text) > 0;
      if (isLoaded) ToBidNative.androidIsReady = true;
      ToBidNative.onLoad?.(isLoaded);
    });
    onAppEvent(ToBidEvent.ShowRewardAdStart, () => ToBidNative.onStart?.());
    onAppEvent(ToBidEvent.RewardAdFinish, (text) => {
      ToBidNative.canReward = numberOf(text) > 0;
    });
    // The finish event must come before this one to count. If the player closes the video without
    // it, `canReward` is still false from `showRewardAd`.
    onAppEvent(ToBidEvent.RewardAdClose, () => ToBidNative.onClose?.(ToBidNative.canReward));
  }

  /**
   * On Android `init` must run first, or the app id sent here is still empty. On iOS the id is
   * only stored, and goes to the app with the later load and readiness calls.
   */
  static setUserId(userId: string, placementId: string): void {
    ToBidNative.userId = userId;
    if (!isAndroid()) return;
    const values = { tobidAppId: ToBidNative.appId, tobidUserId: userId, placement_id: placementId };
    sendToApp(ToBidEvent.SetTobidParameter, JSON.stringify(values));
  }

  static loadRewardAd(placementId: string, callback: (loaded: boolean) => void): void {
    ToBidNative.onLoad = callback;
    const hasStarted = isAndroid()
      ? sendToApp(ToBidEvent.LoadRewardAd)
      : tryCallApp(helper('loadRewardAdWithPlacementId:userId:'), placementId, ToBidNative.userId);
    if (!hasStarted) callback(false);
  }

  static isRewardAdReady(placementId: string, userId = ToBidNative.userId): boolean {
    if (isAndroid()) return ToBidNative.androidIsReady;
    return callApp(helper('isRewardAdReadyWithPlacementId:userId:'), placementId, userId) === true;
  }

  static showRewardAd(placementId: string, onStart: () => void, onClose: (watched: boolean) => void): void {
    // Set before the request, so that the new callbacks are in place for whatever event follows.
    // Clearing `canReward` keeps the reward of the previous video from counting for this one.
    Object.assign(ToBidNative, { canReward: false, androidIsReady: false, onStart, onClose });
    const hasStarted = isAndroid()
      ? sendToApp(ToBidEvent.ShowRewardAd)
      : tryCallApp(helper('showRewardAdWithPlacementId:'), placementId);
    if (!hasStarted) onClose(false);
  }
}
