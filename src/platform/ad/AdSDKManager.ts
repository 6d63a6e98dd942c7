import { createInstance } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TIMER_HANDLER_INVALID, TimerManager } from '#framework/time/TimerManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { RewardAdSpot } from '../RewardAdSpot';
import { type AdCallback, AdSDKAgent, reportAdResult } from './AdSDKAgent';
import { AdChannel, type AdSDKInfo } from './AdSDKInfo';
import { AppEvent } from './AppEvent';

/**
 * Timeouts for the start of a video, and then for its end. Counted in game time, because the runtime can pause the game
 * during a video.
 */
const TIMEOUT_SECONDS = { start: 60, end: 300 };

interface Request {
  readonly spot: RewardAdSpot;
  readonly callback: AdCallback;
}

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
  /** The video that the player has requested. undefined if its result is known. */
  private request: Request | undefined;
  private timer = TIMER_HANDLER_INVALID;

  setup(parameters: readonly AdSDKInfo[]): void {
    const [parameter] = parameters;
    if (!parameter) return;
    this.adSDKParameter = parameter;
    const name = this.sdkAgentClazzNameForChannel(parameter.channel);
    const agent = createInstance(name);
    if (!(agent instanceof AdSDKAgent)) return;
    agent.init(parameter);
    Logger.info(`init ad sdk:${name}`);
    agent.onVideoStart = () => this.endWithin(TIMEOUT_SECONDS.end);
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

  /**
   * Calls `callback` once, with true if the player has watched the whole video. If the result of an earlier video is
   * still missing, the earlier request gets false.
   */
  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.end(false);
    const agent = this.adSDKAgent;
    if (!agent || !this.isRewardAdReady(spot)) {
      this.videoAdShowFailCall?.();
      this.showRewardAdFailed(spot);
      reportAdResult(spot, callback, false);
      this.onLoadAd();
      return;
    }
    const request = { spot, callback };
    this.request = request;
    this.endWithin(TIMEOUT_SECONDS.start);
    Entry.getManager('AudioManager')?.pauseMusic();
    this.onShowLoadAdView?.();
    try {
      agent.showRewardAd(spot, (watched) => this.request === request && this.end(watched));
    } catch (error) {
      Logger.error(`The video for "${RewardAdSpot[spot]}" could not be shown.`, error);
      this.end(false);
    }
  }

  sdkAgentClazzNameForChannel(channel: AdChannel): string {
    return `Ad${AdChannel[channel]}SDKAgent`;
  }

  private endWithin(seconds: number): void {
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(this.timer);
    this.timer =
      timers?.delayCall(seconds, () => {
        this.end(false);
        this.onLoadAd();
      }) ?? TIMER_HANDLER_INVALID;
  }

  /** Reports the result of the current request. Does nothing if there is none. */
  private end(watched: boolean): void {
    const { request } = this;
    if (!request) return;
    this.request = undefined;
    Entry.getManager(TimerManager)?.cancel(this.timer);
    const { spot, callback } = request;
    reportAdResult(spot, callback, watched);
    this.onHideLoadAdView?.();
    if (watched) this.onReward?.(spot);
    else this.videoAdShowFailCall?.();
    trackEvent('AdEnd', { ad_name: RewardAdSpot[spot] ?? '', view_complete: watched });
    Entry.getManager('AudioManager')?.resumeMusic();
    dispatch(AppEvent.AD_END);
  }
}
