/*
 * Filters the game's events down to a short list and splits them in two: payments go to `pay`, the
 * others to `track`. Subclasses implement these and `open`, which receives the player's identity.
 * Without an `appKey` in the stored info, neither logins nor events get through.
 */
import { Logger } from '#framework/host/Logger';
import { PlatformManager } from '../PlatformManager';
import { type AnalyticsIdentity, AnalyticsSDKAgent, type EventValue } from './AnalyticsSDKAgent';
import { AnalyticsChannel, type AnalyticsSDKInfo } from './AnalyticsSDKInfo';

const PAYMENT_EVENT = 'money_buy';
/**
 * These are compared with names that `eventName` has already turned into lower case with
 * underscores.
 */
const EVENTS = [PAYMENT_EVENT, 'twice', 'activate', 'register'];

/**
 * Base class for agents of the analytics service Gravity. They send only a few of the game's events, such as payments.
 */
export abstract class GravitySDKAgent extends AnalyticsSDKAgent {
  readonly channel = AnalyticsChannel.Gravity;
  protected info: AnalyticsSDKInfo | undefined;

  protected abstract open(uid: string, identity: AnalyticsIdentity, info: AnalyticsSDKInfo): void;
  protected abstract pay(fen: number, orderId: string): void;
  protected abstract track(name: string, parameters: Readonly<Record<string, EventValue>>): void;

  setUserId(uid: string, identity?: AnalyticsIdentity): void {
    // A call without an identity is ignored, as there is nothing to open the service with.
    if (identity && this.info?.appKey) this.open(uid, identity, this.info);
  }

  userSetOnce(): void {}

  userSet(): void {}

  protected onInit(info: AnalyticsSDKInfo): void {
    this.info = info;
  }

  protected onDestroy(): void {}

  /** Version as a number: "1.2.3" is 123. */
  protected get version(): number {
    const parts = PlatformManager.instance.version().split('.');
    return parts.reduce((number, part) => number * 10 + (Number.parseInt(part, 10) || 0), 0);
  }

  protected send(name: string, parameters: Readonly<Record<string, EventValue>>): void {
    if (!this.info?.appKey || !EVENTS.includes(name)) return;
    try {
      if (name === PAYMENT_EVENT) {
        // Turns the price into whole fen. Rounding is needed because 0.29 * 100 gives
        // 28.999999999999996, which becomes 29. A missing or unreadable price counts as 0.
        this.pay(Math.round(100 * (Number(parameters.price) || 0)), String(parameters.order_id ?? ''));
      } else this.track(name, parameters);
    } catch (error) {
      Logger.warn('引力统计上报异常', error);
    }
  }
}
