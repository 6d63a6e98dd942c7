import { TIMER_HANDLER_INVALID, TimerManager } from '#framework/time/TimerManager';
import { type AdCallback, AdSDKAgent, reportAdResult } from '#platform/ad/AdSDKAgent';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { PendingAnswer } from '../PendingAnswer';

/**
 * Timeouts for the start of a video, and then for its end. Counted in game time, because the app can pause the game
 * during a video.
 */
const TIMEOUT_SECONDS = { start: 60, film: 300 };

/** Shows videos in a window of the native app. Each request gets one answer, even if the app reports nothing. */
export abstract class NativeAdSDKAgent extends AdSDKAgent {
  private readonly pendingResult = new PendingAnswer(false);
  private timer = TIMER_HANDLER_INVALID;

  /** Shows a video. Must call `onStarted` when it starts, and `onEnded` when it is closed. */
  protected abstract play(spot: RewardAdSpot): void;

  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.pendingResult.onAnswer((watched) => {
      TimerManager.instance?.cancel(this.timer);
      reportAdResult(spot, callback, watched);
    });
    this.endWithin(TIMEOUT_SECONDS.start);
    this.play(spot);
  }

  protected onStarted(spot: RewardAdSpot): void {
    this.endWithin(TIMEOUT_SECONDS.film);
    this.videoAdShowCall?.(spot);
  }

  protected onEnded(watched: boolean): void {
    this.pendingResult.answer(watched);
  }

  private endWithin(seconds: number): void {
    const timers = TimerManager.instance;
    timers?.cancel(this.timer);
    this.timer = timers?.delayCall(seconds, () => this.pendingResult.answer(false)) ?? TIMER_HANDLER_INVALID;
  }
}
