import { TIMER_HANDLER_INVALID, TimerManager } from '#framework/TimerManager';
import { type AdCallback, AdSDKAgent, reportAdResult } from '#platform/ad/AdSDKAgent';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import { Waiting } from '../Waiting';

/** Seconds of play until a video has to begin, and then to end; most apps hold the game while it runs. */
const PATIENCE = { start: 60, film: 300 };

/** Shows videos in a window of the app. Each request is answered once, also when the app says nothing. */
export abstract class NativeAdSDKAgent extends AdSDKAgent {
  private readonly waiting = new Waiting(false);
  private timer = TIMER_HANDLER_INVALID;

  /** Says `began` when the video is on the screen and `ended` when it has gone. */
  protected abstract play(spot: RewardAdSpot): void;

  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.waiting.for((watched) => {
      TimerManager.instance?.cancel(this.timer);
      reportAdResult(spot, callback, watched);
    });
    this.endWithin(PATIENCE.start);
    this.play(spot);
  }

  protected began(spot: RewardAdSpot): void {
    this.endWithin(PATIENCE.film);
    this.videoAdShowCall?.(spot);
  }

  protected ended(watched: boolean): void {
    this.waiting.answer(watched);
  }

  private endWithin(seconds: number): void {
    const timers = TimerManager.instance;
    timers?.cancel(this.timer);
    this.timer = timers?.delayCall(seconds, () => this.waiting.answer(false)) ?? TIMER_HANDLER_INVALID;
  }
}
