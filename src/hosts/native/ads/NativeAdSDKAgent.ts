import { type AdCallback, AdSDKAgent, reportAdResult } from '#platform/ad/AdSDKAgent';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { PendingAnswer } from '../PendingAnswer';

/** Shows videos in a window of the native app. */
export abstract class NativeAdSDKAgent extends AdSDKAgent {
  private readonly pendingResult = new PendingAnswer(false);

  /** Shows a video. Must call `onStarted` when it starts, and `onEnded` when it is closed. */
  protected abstract play(spot: RewardAdSpot): void;

  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.pendingResult.onAnswer((watched) => reportAdResult(spot, callback, watched));
    this.play(spot);
  }

  protected onEnded(watched: boolean): void {
    this.pendingResult.answer(watched);
  }
}
