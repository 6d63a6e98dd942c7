import type { AnalyticsService } from '#platform/analytics/mainAnalytics';
import type { Gravity, GravityOptions, ThinkingData } from './mini/analytics/services';
import type { Publisher } from './mini/douyin/Publisher';
import type { DnBridge } from './native/DnBridge';
import type { NativeBridge } from './native/NativeBridge';

/**
 * Libraries that a publisher adds to its build. They are loaded before the rest of the game. A service whose library is
 * missing stays off.
 */
export interface PublisherModule {
  /** Receives the analytics events if the game runs as a web page. */
  readonly events?: AnalyticsService;
  /** Receives the analytics events of mini games and quick games. */
  readonly thinkingData?: ThinkingData;
  readonly openGravity?: (options: GravityOptions) => Gravity;
  /** The publisher's library on Douyin, for login, payment and videos. */
  readonly douyin?: Publisher;
  /** The native app that shows the game. */
  readonly app?: NativeBridge;
  readonly dn?: DnBridge;
}
