import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { type AdCallback, AdSDKAgent, reportAdResult } from '#platform/ad/AdSDKAgent';
import { channelSettings } from '#platform/channelSettings';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { RuntimeError } from '../MiniGame';
import { runtime } from '../runtime';
import type { AdUnit, VideoAd, VideoHost } from './VideoAd';

/** Timeout for loading a video that the player has requested. `AdSDKManager` has longer ones for its start and end. */
const LOAD_TIMEOUT_MS = 8000;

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
  /** Number of loads since the player's last request, or since the last video has started. */
  protected loadCount = 0;
  /** True from the start of a load until the runtime reports its result. */
  protected isLoading = false;
  private request: Request | undefined;

  protected readonly maxLoads: number = 5;
  /**
   * True if an error of the runtime ends the player's request. While a video plays, errors never end the request, because
   * they can be about the next video.
   */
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
    this.loadCount = 0;
    if (!this.ad) {
      reportAdResult(spot, callback, false);
      return;
    }
    const loadDeadline = ports.clock.now() + LOAD_TIMEOUT_MS;
    this.request = { spot, callback, loadDeadline, state: 'waits', cancelTimeout: () => undefined };
    this.endAtDeadline();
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

  /** Loads a video. After `maxLoads` attempts, gives up the player's request instead. */
  protected async load(): Promise<void> {
    if (this.loadCount >= this.maxLoads) {
      this.giveUp();
      return;
    }
    this.loadCount++;
    this.isLoading = true;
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

  /** Called when a video is loaded. Called twice if the runtime reports this by an event and by a promise. */
  protected onLoaded(): void {
    this.isLoaded = true;
    this.isLoading = false;
    if (this.request?.state === 'waits') void this.play();
  }

  protected onFailed(error: RuntimeError): void {
    this.isLoaded = false;
    this.isLoading = false;
    trackEvent('ErrorCode', this.errorEvent(error));
    if (this.failsOnError) this.giveUp();
    if (this.loadsAgainOnError) void this.load();
  }

  protected errorEvent(error: RuntimeError): EventParameters {
    return { ...errorDetails(error), type: 'onError', fail_count: this.loadCount };
  }

  protected onClosed(isEnded: boolean): void {
    this.end(isEnded);
  }

  private async play(): Promise<void> {
    const { request } = this;
    if (!request) return;
    request.state = 'starts';
    this.isLoaded = false;
    request.cancelTimeout();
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
        this.endAtDeadline();
      }
      await this.load();
      return;
    }
    this.loadCount = 0;
    if (this.request !== request) return;
    request.state = 'plays';
    this.onStarted(request.spot);
  }

  private giveUp(): void {
    if (this.request?.state !== 'plays') this.end(false);
  }

  private endAtDeadline(): void {
    const { request } = this;
    if (!request) return;
    const milliseconds = Math.max(0, request.loadDeadline - ports.clock.now());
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
