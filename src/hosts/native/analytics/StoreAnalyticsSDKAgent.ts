import { AnalyticsSDKAgent } from '#platform/analytics/AnalyticsSDKAgent';

/** Base class for the analytics of stores. It ignores common parameters and properties of the player. */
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
