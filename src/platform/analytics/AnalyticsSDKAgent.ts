/*
 * Builds up one event at a time for a service: `trackEvent` starts it, `parameter` adds values,
 * and `flush` hands the result to the `send` of the subclass. The event and its parameters are
 * shared state, so the calls must come in this order.
 */
import { SDKAgent } from '../SDKAgent';
import type { AnalyticsChannel, AnalyticsSDKInfo } from './AnalyticsSDKInfo';
import { AnalyticsSpot } from './AnalyticsSpot';
import { eventName } from './eventName';

/** Identity of the player at the channel. */
export interface AnalyticsIdentity {
  readonly openId?: string;
  readonly unionId?: string;
  readonly channel?: string;
}

export type EventValue = string | number | boolean | object;

/** Base class for agents that send events to one analytics service. It collects the parameters of the next event. */
export abstract class AnalyticsSDKAgent extends SDKAgent<AnalyticsSDKInfo> {
  private event: AnalyticsSpot | string = AnalyticsSpot.None;
  private readonly parameters = new Map<string, EventValue>();

  abstract readonly channel: AnalyticsChannel;
  abstract setCommonParameters(key: string, value: EventValue): void;
  abstract userSetOnce(key: string, value: EventValue): void;
  abstract userSet(key: string, value: EventValue): void;
  abstract override setUserId(uid: string, extra?: AnalyticsIdentity): void;
  protected abstract send(name: string, parameters: Readonly<Record<string, EventValue>>): void;

  trackEvent(event: AnalyticsSpot | string): this {
    // An earlier event may never have been flushed, for example because its channel was not
    // chosen. Its parameters must not leak into this one.
    this.clear();
    this.event = event;
    return this;
  }

  parameter(key: string, value: EventValue): this {
    this.parameters.set(key, value);
    return this;
  }

  flush(): void {
    const name = eventName(this.event);
    // Without an event the name is empty, and the collected parameters are dropped unsent.
    if (name) this.send(name, Object.fromEntries(this.parameters));
    this.clear();
  }

  private clear(): void {
    this.event = AnalyticsSpot.None;
    this.parameters.clear();
  }
}
