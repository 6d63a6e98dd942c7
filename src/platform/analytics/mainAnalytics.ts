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
 * The service of the current host. Hosts set it before the rest of the game is loaded, so this file must not load other
 * files.
 */
export const mainAnalytics: { service?: AnalyticsService } = {};
