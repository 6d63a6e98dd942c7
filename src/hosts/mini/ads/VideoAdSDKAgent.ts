import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { type AdCallback, AdSDKAgent, reportAdResult } from '#platform/ad/AdSDKAgent';
import { channelSettings } from '#platform/channelSettings';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { RuntimeError } from '../MiniGame';
import { runtime } from '../runtime';
import type { AdUnit, VideoAd, VideoHost } from './VideoAd';

/** Timeout for loading a video that the player has requested. */
const LOAD_TIMEOUT_MS = 8000;
/**
 * Timeout for the start of a video, and for its end after an error. Long, because the player may already be watching,
 * and must then get the reward.
 */
const SHOW_TIMEOUT_MS = 30_000;
/**
 * If the last load started longer ago than this, `load()` gives up instead of starting another one. vivo and OPPO have
 * no such limit.
 */
const MAX_LOAD_MS = 5000;

interface Request {
  readonly spot: RewardAdSpot;
  readonly callback: AdCallback;
  /** Time at which loading is given up, in milliseconds of `ports.clock`. */
  readonly loadDeadline: number;
  state: 'waits' | 'starts' | 'plays';
  cancelTimeout: () => void;
}

/**
 * Shows rewarded videos in mini games and quick games, one request at a time. Subclasses differ in when they load
 * videos, and in what an error means.
 */
export abstract class VideoAdSDKAgent extends AdSDKAgent {
  protected ad: VideoAd | undefined;
  protected isLoaded = false;
  /** Start time of the last load, in milliseconds of `ports.clock`. 0 turns off the check in `isStale()`. */
  protected loadStart = 0;
  protected loadCount = 0;
  /** True from the start of a load until the runtime reports its result. */
  protected isLoading = false;
  private request: Request | undefined;

  protected readonly maxLoads: number = 5;
  /** True if an error of the runtime ends the player's request, unless the video already plays. */
  protected readonly failsOnError: boolean = false;
  protected readonly loadsAgainOnError: boolean = true;

  protected get host(): VideoHost {
    return runtime.game;
  }

  protected get adUnit(): AdUnit {
    return { adUnitId: channelSettings.adUnitId };
  }

  /** True if `show()` may work now. Otherwise a video is loaded first. */
  protected get isReady(): boolean {
    return true;
  }

  override get isOff(): boolean {
    return !this.host.createRewardedVideoAd || !channelSettings.adUnitId;
  }

  override onLoadAd(): void {
    this.createAd();
  }

  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.end(false);
    if (!this.ad) {
      reportAdResult(spot, callback, false);
      return;
    }
    const loadDeadline = ports.clock.now() + LOAD_TIMEOUT_MS;
    this.request = { spot, callback, loadDeadline, state: 'waits', cancelTimeout: () => undefined };
    this.endWithin(LOAD_TIMEOUT_MS);
    if (this.isReady) void this.play();
    else void this.load();
  }

  protected createAd(): void {
    if (this.ad || this.isOff) return;
    try {
      this.ad = this.host.createRewardedVideoAd?.(this.adUnit);
    } catch (error) {
      Logger.warn('The runtime could not create a video object.', error);
    }
    this.ad?.onLoad?.(() => this.onLoaded());
    this.ad?.onError?.((error) => this.onFailed(error));
    this.ad?.onClose?.((result) => this.onClosed(result?.isEnded ?? !result));
  }

  /** Loads a video. After `maxLoads` attempts, or if `isStale()` is true, gives up the player's request instead. */
  protected async load(): Promise<void> {
    if (this.loadCount >= this.maxLoads || this.isStale()) {
      this.loadCount = 0;
      this.loadStart = 0;
      this.giveUp();
      return;
    }
    this.loadCount++;
    this.isLoading = true;
    this.loadStart = ports.clock.now();
    try {
      const loading = this.ad?.load?.();
      if (!loading) return;
      await loading;
      this.onLoaded();
    } catch (error) {
      // The runtime also calls `onError`, which decides what happens next.
      Logger.info('The video could not be loaded.', error);
    }
  }

  protected isStale(): boolean {
    return this.loadStart > 0 && ports.clock.now() - this.loadStart > MAX_LOAD_MS;
  }

  /** Called when a video is loaded. Called twice if the runtime reports this by an event and by a promise. */
  protected onLoaded(): void {
    this.isLoaded = true;
    this.isLoading = false;
    if (this.request?.state === 'waits') void this.play();
  }

  protected onFailed(error: RuntimeError): void {
    this.isLoaded = false;
    trackEvent('ErrorCode', this.errorEvent(error));
    // The error may belong to the next video, which loads while the player is watching this one.
    const isAboutNext = this.isLoading && this.request?.state === 'plays';
    this.isLoading = false;
    if (this.failsOnError && !isAboutNext) this.giveUp();
    if (this.loadsAgainOnError) void this.load();
  }

  protected errorEvent(error: RuntimeError): EventParameters {
    return { ...errorDetails(error), type: 'onError', fail_count: this.loadCount };
  }

  protected onStarted(spot: RewardAdSpot): void {
    this.videoAdShowCall?.(spot);
  }

  protected onClosed(isEnded: boolean): void {
    this.loadCount = 0;
    this.end(isEnded);
  }

  private async play(): Promise<void> {
    const { request } = this;
    if (!request) return;
    request.state = 'starts';
    this.isLoaded = false;
    this.endWithin(SHOW_TIMEOUT_MS);
    try {
      await this.ad?.show();
    } catch (error) {
      trackEvent('ErrorCode', {
        ...errorDetails(error as RuntimeError),
        fial_count: this.loadCount,
        type: 'showError',
      });
      if (this.request === request) {
        request.state = 'waits';
        this.endWithin(Math.max(0, request.loadDeadline - ports.clock.now()));
      }
      await this.load();
      return;
    }
    this.loadCount = 0;
    if (this.request !== request) return;
    request.cancelTimeout();
    request.state = 'plays';
    this.onStarted(request.spot);
  }

  private giveUp(): void {
    if (this.request?.state === 'plays') this.endWithin(SHOW_TIMEOUT_MS);
    else this.end(false);
  }

  private endWithin(milliseconds: number): void {
    const { request } = this;
    if (!request) return;
    request.cancelTimeout();
    request.cancelTimeout = ports.clock.after(milliseconds, () => this.request === request && this.end(false));
  }

  private end(watched: boolean): void {
    const { request } = this;
    if (!request) return;
    this.request = undefined;
    request.cancelTimeout();
    reportAdResult(request.spot, request.callback, watched);
  }
}

const errorDetails = ({ errCode = -1, errMsg = '' }: RuntimeError) => ({ errCode: `${errCode}_incentive`, errMsg });
