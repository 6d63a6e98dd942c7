import { AnalyticsSDKAgent } from '#platform/analytics/AnalyticsSDKAgent';

/** The analytics of a store: it knows its players already, so events are all that it hears. */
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
