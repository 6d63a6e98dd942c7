import type { EventValue } from './AnalyticsSDKAgent';
import type { AnalyticsSDKInfo } from './AnalyticsSDKInfo';

/** What receives the events on a machine that has such a service; its host fills it in. */
export interface AnalyticsService {
  start?(info: AnalyticsSDKInfo): void;
  login(uid: string): void;
  /** Rides on every later event. */
  setSuperProperty(key: string, value: EventValue): void;
  userSetOnce?(key: string, value: EventValue): void;
  userSet?(key: string, value: EventValue): void;
  track(name: string, parameters: Readonly<Record<string, EventValue>>): void;
}

/** A file of its own: hosts fill it in before the rest of the game has come. */
export const mainAnalytics: { service?: AnalyticsService } = {};
