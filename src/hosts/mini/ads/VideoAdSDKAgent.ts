import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import { type EventParameters, trackEvent } from '#framework/trackEvent';
import { type AdCallback, AdSDKAgent, reportAdResult } from '#platform/ad/AdSDKAgent';
import { channelSettings } from '#platform/channelSettings';
import type { RewardAdSpot } from '#platform/RewardAdSpot';
import type { RuntimeError } from '../MiniGame';
import { runtime } from '../runtime';
import type { VideoAd, VideoHost, VideoPlace } from './VideoAd';

/** Milliseconds until a player who waits for a video hears that there is none. */
const PATIENCE = 8000;
/** The same once the runtime was told to show it: whoever watches it shall have his reward. */
const LONG_PATIENCE = 30_000;
/** A load that began so many milliseconds ago is given up rather than repeated. */
const STALE = 5000;

interface Request {
  readonly spot: RewardAdSpot;
  readonly callback: AdCallback;
  /** The player waits so long, in the clock's milliseconds. */
  readonly until: number;
  state: 'waits' | 'starts' | 'plays';
  /** Stops the clock that ends it. */
  calm: () => void;
}

/**
 * Shows the videos of a runtime, of which there is one place in each game. Every request is answered once, whatever the
 * runtime does. The runtimes differ in when they load, and in what an error means.
 */
export abstract class VideoAdSDKAgent extends AdSDKAgent {
  protected ad: VideoAd | undefined;
  protected isLoaded = false;
  /** When the last load began; 0 when that no longer matters. */
  protected loadStart = 0;
  protected loads = 0;
  /** A load has begun, and the runtime has not reported its result yet. */
  protected isLoading = false;
  private request: Request | undefined;

  protected readonly mostLoads: number = 5;
  /** Else loading goes on until it is given up. */
  protected readonly endsOnError: boolean = false;
  protected readonly retries: boolean = true;

  protected get host(): VideoHost {
    return runtime.game;
  }

  protected get place(): VideoPlace {
    return { adUnitId: channelSettings.adUnitId };
  }

  /** Whether it is worth a try to show the video now; else one has to be loaded first. */
  protected get isReady(): boolean {
    return true;
  }

  override get isOff(): boolean {
    return !this.host.createRewardedVideoAd || !channelSettings.adUnitId;
  }

  override onLoadAd(): void {
    this.open();
  }

  showRewardAd(spot: RewardAdSpot, callback: AdCallback): void {
    this.end(false);
    if (!this.ad) {
      reportAdResult(spot, callback, false);
      return;
    }
    const until = ports.clock.now() + PATIENCE;
    this.request = { spot, callback, until, state: 'waits', calm: () => undefined };
    this.endWithin(PATIENCE);
    if (this.isReady) void this.play();
    else void this.load();
  }

  protected open(): void {
    if (this.ad || this.isOff) return;
    try {
      this.ad = this.host.createRewardedVideoAd?.(this.place);
    } catch (error) {
      Logger.warn('The runtime gives no place for videos.', error);
    }
    this.ad?.onLoad?.(() => this.loaded());
    this.ad?.onError?.((error) => this.failed(error));
    this.ad?.onClose?.((result) => this.closed(result?.isEnded ?? !result));
  }

  /** Asks for a video, which whoever waits gets to see. Gives up after too many tries. */
  protected async load(): Promise<void> {
    if (this.loads >= this.mostLoads || this.isStale()) {
      this.loads = 0;
      this.loadStart = 0;
      this.giveUp();
      return;
    }
    this.loads++;
    this.isLoading = true;
    this.loadStart = ports.clock.now();
    try {
      const answer = this.ad?.load?.();
      if (!answer) return;
      await answer;
      this.loaded();
    } catch (error) {
      // The event of the error decides what follows.
      Logger.info('No video has come.', error);
    }
  }

  protected isStale(): boolean {
    return this.loadStart > 0 && ports.clock.now() - this.loadStart > STALE;
  }

  /** Some runtimes tell it twice. */
  protected loaded(): void {
    this.isLoaded = true;
    this.isLoading = false;
    if (this.request?.state === 'waits') void this.play();
  }

  protected failed(error: RuntimeError): void {
    this.isLoaded = false;
    trackEvent('ErrorCode', this.errorEvent(error));
    // The next video may fail to load while the player still watches this one.
    const isAboutNext = this.isLoading && this.request?.state === 'plays';
    this.isLoading = false;
    if (this.endsOnError && !isAboutNext) this.giveUp();
    if (this.retries) void this.load();
  }

  protected errorEvent(error: RuntimeError): EventParameters {
    return { ...described(error), type: 'onError', fail_count: this.loads };
  }

  protected began(spot: RewardAdSpot): void {
    this.videoAdShowCall?.(spot);
  }

  protected closed(isEnded: boolean): void {
    this.loads = 0;
    this.end(isEnded);
  }

  private async play(): Promise<void> {
    const { request } = this;
    if (!request) return;
    request.state = 'starts';
    this.isLoaded = false;
    this.endWithin(LONG_PATIENCE);
    try {
      await this.ad?.show();
    } catch (error) {
      trackEvent('ErrorCode', { ...described(error as RuntimeError), fial_count: this.loads, type: 'showError' });
      if (this.request === request) {
        request.state = 'waits';
        this.endWithin(Math.max(0, request.until - ports.clock.now()));
      }
      await this.load();
      return;
    }
    this.loads = 0;
    if (this.request !== request) return;
    request.calm();
    request.state = 'plays';
    this.began(request.spot);
  }

  private giveUp(): void {
    if (this.request?.state === 'plays') this.endWithin(LONG_PATIENCE);
    else this.end(false);
  }

  private endWithin(milliseconds: number): void {
    const { request } = this;
    if (!request) return;
    request.calm();
    request.calm = ports.clock.after(milliseconds, () => this.request === request && this.end(false));
  }

  private end(watched: boolean): void {
    const { request } = this;
    if (!request) return;
    this.request = undefined;
    request.calm();
    reportAdResult(request.spot, request.callback, watched);
  }
}

const described = ({ errCode = -1, errMsg = '' }: RuntimeError) => ({ errCode: `${errCode}_incentive`, errMsg });
