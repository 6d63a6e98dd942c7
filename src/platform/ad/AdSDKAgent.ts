import { Logger } from '#framework/host/Logger';
import { RewardAdSpot } from '../RewardAdSpot';
import { SDKAgent } from '../SDKAgent';
import type { AdSDKInfo } from './AdSDKInfo';

/** Details about a watched video. They are always empty at present. */
export class WatchAdCompleteParamters {
  transId = '';
  ecpm = 0;
  click = 0;
  topOnFirmId = 0;
  topOnId = '';
  topOnParameters = '';

  static empty(): WatchAdCompleteParamters {
    return new WatchAdCompleteParamters();
  }
}

export type AdCallback = (watched: boolean, record: WatchAdCompleteParamters) => void;

/** Calls `callback` with the result. If it throws, the error is only logged. */
export function reportAdResult(spot: RewardAdSpot, callback: AdCallback, watched: boolean): void {
  try {
    callback(watched, WatchAdCompleteParamters.empty());
  } catch (error) {
    Logger.error(`The answer of the video for "${RewardAdSpot[spot]}" could not be used.`, error);
  }
}

/** Base class for the ad agents. `AdSDKManager` ends a request if the agent does not call its callback. */
export abstract class AdSDKAgent extends SDKAgent<AdSDKInfo> {
  /** Called when a video has started, but on OPPO already when the player has requested it. */
  videoAdShowCall: ((spot: RewardAdSpot) => void) | undefined;
  /** Called when a video has started. */
  onVideoStart: (() => void) | undefined;
  /** True if the agent has no real videos. Such an agent is only used in test builds. */
  readonly isSimulated: boolean = false;

  /** True if the agent can never show videos, for example without an ad unit id. */
  get isOff(): boolean {
    return false;
  }

  abstract showRewardAd(spot: RewardAdSpot, callback: AdCallback): void;

  showRewardAdFailed(_spot: RewardAdSpot): void {}

  isRewardAdReady(_spot: RewardAdSpot): boolean {
    return true;
  }

  onLoadAd(): void {}

  setUserId(_uid: string): void {}

  protected onInit(_info: AdSDKInfo): void {}

  /** Must be called by the agent when a video has started. */
  protected onStarted(spot: RewardAdSpot): void {
    this.onVideoStart?.();
    this.videoAdShowCall?.(spot);
  }

  protected onDestroy(): void {}
}
