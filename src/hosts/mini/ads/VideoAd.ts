import type { RuntimeError } from '../MiniGame';

/**
 * A rewarded-video object of the runtime or of the publisher's library. Some report results by promises, others only by
 * events.
 */
export interface VideoAd {
  show(): unknown;
  load?(): unknown;
  onLoad?(listener: () => void): void;
  onError?(listener: (error: RuntimeError) => void): void;
  /** If `result` is missing, the video was watched to its end. */
  onClose?(listener: (result?: { readonly isEnded?: boolean }) => void): void;
}

/** Id of the ad unit at the ad network. The name of the field depends on the runtime. */
export interface AdUnit {
  readonly adUnitId?: string;
  readonly posId?: string;
}

export interface VideoHost {
  createRewardedVideoAd?(adUnit: AdUnit): VideoAd;
}
