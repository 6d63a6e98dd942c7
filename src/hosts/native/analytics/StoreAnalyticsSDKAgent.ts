import { AnalyticsSDKAgent } from '#platform/analytics/AnalyticsSDKAgent';

/** Base class for the analytics of a store. They get only events, because the store already knows the players. */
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
