import type { RuntimeError } from '../MiniGame';

/** The place for rewarded videos that a runtime gives. Some tell by a promise how a call went, some by events alone. */
export interface VideoAd {
  show(): unknown;
  load?(): unknown;
  onLoad?(hear: () => void): void;
  onError?(hear: (error: RuntimeError) => void): void;
  /** Without a result the video was watched to its end. */
  onClose?(hear: (result?: { readonly isEnded?: boolean }) => void): void;
}

/** Its number at the ad network, under the runtime's own name for it. */
export interface VideoPlace {
  readonly adUnitId?: string;
  readonly posId?: string;
}

export interface VideoHost {
  createRewardedVideoAd?(place: VideoPlace): VideoAd;
}
