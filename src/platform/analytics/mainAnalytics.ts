import type { EventValue } from './AnalyticsSDKAgent';
import type { AnalyticsSDKInfo } from './AnalyticsSDKInfo';

/** The main analytics service of a host. */
export interface AnalyticsService {
  start?(info: AnalyticsSDKInfo): void;
  login(uid: string): void;
  /** Adds this value to all later events. */
  setSuperProperty(key: string, value: EventValue): void;
  userSetOnce?(key: string, value: EventValue): void;
  userSet?(key: string, value: EventValue): void;
  track(name: string, parameters: Readonly<Record<string, EventValue>>): void;
}

/**
 * The analytics service of the current host, if it has one. This file must import only types, because the web host
 * loads it before the rest of the game.
 */
export const mainAnalytics: { service?: AnalyticsService } = {};
