import { AnalyticsSDKAgent } from '#platform/analytics/AnalyticsSDKAgent';

/** Base class for the analytics of a store, which get only events. */
export abstract class StoreAnalyticsSDKAgent extends AnalyticsSDKAgent {
  protected uid = '';

  setUserId(uid: string): void {
    this.uid = uid;
  }

  setCommonParameters(): void {}

  userSetOnce(): void {}

  userSet(): void {}

  protected onInit(): void {}

  protected onDestroy(): void {}
}
