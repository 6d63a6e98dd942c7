/*
 * Passes the analytics calls of the shared code on to the library of ThinkingData. `start` decides
 * whether there is a library to call; before it, or without one, the other methods do nothing.
 * Loading the module installs the service in `mainAnalytics`.
 */
import type { EventValue } from '#platform/analytics/AnalyticsSDKAgent';
import type { AnalyticsSDKInfo } from '#platform/analytics/AnalyticsSDKInfo';
import { type AnalyticsService, mainAnalytics } from '#platform/analytics/mainAnalytics';
import { AUTO_TRACK, analyticsServices, type Properties, type ThinkingData } from './services';

/** Sends analytics events, if the build has an app id and a server address for them. */
class MiniEventService implements AnalyticsService {
  private sdk: ThinkingData | undefined;

  start({ appId, serverUrl }: AnalyticsSDKInfo): void {
    // The library is looked up only now, so it has to be in `analyticsServices` before `start`
    // runs.
    this.sdk = appId && serverUrl ? analyticsServices.thinkingData : undefined;
    this.sdk?.init({ appId, serverUrl, autoTrack: AUTO_TRACK });
  }

  login(uid: string): void {
    this.sdk?.login(uid);
  }

  setSuperProperty(key: string, value: EventValue): void {
    this.sdk?.setSuperProperties({ [key]: value });
  }

  userSetOnce(key: string, value: EventValue): void {
    this.sdk?.userSetOnce({ properties: { [key]: value } });
  }

  userSet(key: string, value: EventValue): void {
    this.sdk?.userSet({ properties: { [key]: value } });
  }

  track(eventName: string, properties: Properties): void {
    this.sdk?.track({ eventName, properties });
  }
}

mainAnalytics.service = new MiniEventService();
