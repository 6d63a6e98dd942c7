import { Logger } from '#framework/Logger';
import { RewardAdSpot } from '../RewardAdSpot';
import { SDKAgent } from '../SDKAgent';
import type { AdSDKInfo } from './AdSDKInfo';

/** What an ad network may tell of a video. Nobody fills it yet. */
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

/** Whoever offered the video may fail with its answer; the count of the day and the music go on. */
export function reportAdResult(spot: RewardAdSpot, callback: AdCallback, watched: boolean): void {
  try {
    callback(watched, WatchAdCompleteParamters.empty());
  } catch (error) {
    Logger.error(`The answer of the video for "${RewardAdSpot[spot]}" could not be used.`, error);
  }
}

/** Shows the rewarded videos of one ad network, and answers each request once. */
export abstract class AdSDKAgent extends SDKAgent<AdSDKInfo> {
  /** To be called when a video has begun. */
  videoAdShowCall: ((spot: RewardAdSpot) => void) | undefined;
  /** It has no advertiser: only where the game server allows it, a reward may hang on its videos. */
  readonly isPlayful: boolean = false;

  /** The machine or the build has no videos: nothing is offered for one. */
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

  protected onDestroy(): void {}
}
