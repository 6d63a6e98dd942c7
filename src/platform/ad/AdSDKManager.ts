import { createInstance } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { GameUtils } from '#framework/utils/GameUtils';
import { RewardAdSpot } from '../RewardAdSpot';
import { type AdCallback, AdSDKAgent, reportAdResult } from './AdSDKAgent';
import { AdChannel, type AdSDKInfo } from './AdSDKInfo';
import { AppEvent } from './AppEvent';

/**
 * Shows rewarded videos through the build's agent.
 * Call `GameAdManager` instead of this class, because it also checks the daily limits.
 */
export class AdSDKManager {
  adSDKAgent: AdSDKAgent | undefined;
  adSDKParameter: AdSDKInfo | undefined;
  videoAdShowFailCall: (() => void) | undefined;
  onShowLoadAdView: (() => void) | undefined;
  onHideLoadAdView: (() => void) | undefined;
  onReward: ((spot: RewardAdSpot) => void) | undefined;
  onVipSkipVideoAdCall: ((flag: boolean) => void) | undefined;

  setup(parameters: readonly AdSDKInfo[]): void {
    const [parameter] = parameters;
    if (!parameter) return;
    this.adSDKParameter = parameter;
    const name = this.sdkAgentClazzNameForChannel(parameter.channel);
    const agent = createInstance(name);
    if (!(agent instanceof AdSDKAgent)) return;
    agent.init(parameter);
    Logger.info(`init ad sdk:${name}`);
    agent.videoAdShowCall = (spot) => {
      trackEvent('AdStart', { ad_name: RewardAdSpot[spot] ?? '' });
      dispatch(AppEvent.AD_START);
    };
    this.adSDKAgent = agent;
  }

  /** True if videos are enabled. A countdown can replace them on web pages, but only in test builds. */
  get hasAds(): boolean {
    const { adSDKAgent: agent } = this;
    return agent !== undefined && !agent.isOff && (!agent.isSimulated || GameUtils.isTest());
  }

  setUserId(uid: string): void {
    this.adSDKAgent?.setUserId(uid);
  }

  onLoadAd(): void {
    this.adSDKAgent?.onLoadAd();
  }

  isRewardAdReady(spot: RewardAdSpot): boolean {
    return this.hasAds && this.adSDKAgent?.isRewardAdReady(spot) === true;
  }

  showRewardAdFailed(spot: RewardAdSpot): void {
    this.adSDKAgent?.showRewardAdFailed(spot);
  }

  /** Calls `callback` once, with true if the player has watched the whole video. */
  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    const agent = this.adSDKAgent;
    if (!agent || !this.isRewardAdReady(spot)) {
      this.videoAdShowFailCall?.();
      this.showRewardAdFailed(spot);
      reportAdResult(spot, callback, false);
      this.onLoadAd();
      return;
    }
    const end = callOnce((watched) => this.finish(spot, callback, watched));
    Entry.getManager('AudioManager')?.pauseMusic();
    this.onShowLoadAdView?.();
    try {
      agent.showRewardAd(spot, end);
    } catch (error) {
      Logger.error(`The video for "${RewardAdSpot[spot]}" could not be shown.`, error);
      end(false);
    }
  }

  sdkAgentClazzNameForChannel(channel: AdChannel): string {
    return `Ad${AdChannel[channel]}SDKAgent`;
  }

  private finish(spot: RewardAdSpot, callback: AdCallback, watched: boolean): void {
    reportAdResult(spot, callback, watched);
    this.onHideLoadAdView?.();
    if (watched) this.onReward?.(spot);
    else this.videoAdShowFailCall?.();
    trackEvent('AdEnd', { ad_name: RewardAdSpot[spot] ?? '', view_complete: watched });
    Entry.getManager('AudioManager')?.resumeMusic();
    dispatch(AppEvent.AD_END);
  }
}

/** Returns a function that ignores all answers after the first one. */
function callOnce(callback: (watched: boolean) => void): (watched: boolean) => void {
  let isCalled = false;
  return (watched) => {
    if (isCalled) return;
    isCalled = true;
    callback(watched);
  };
}
