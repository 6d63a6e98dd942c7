import type { AnalyticsService } from '#platform/analytics/mainAnalytics';
import type { Gravity, GravityOptions, ThinkingData } from './mini/analytics/services';
import type { Publisher } from './mini/douyin/Publisher';
import type { DnBridge } from './native/DnBridge';
import type { NativeBridge } from './native/NativeBridge';

/**
 * What the module of a publisher exports: libraries that only he may hand out. It runs before everything else of the
 * game, and what is missing stays off.
 */
export interface Brought {
  /** Receives the events of a page. */
  readonly events?: AnalyticsService;
  /** Those of a mini game, and the service that knows which advertisement has brought a player. */
  readonly thinkingData?: ThinkingData;
  readonly openGravity?: (options: GravityOptions) => Gravity;
  /** On Douyin it knows the players and takes their money. */
  readonly douyin?: Publisher;
  /** The app that shows the page, with the library of the store "DN". */
  readonly app?: NativeBridge;
  readonly dn?: DnBridge;
}
