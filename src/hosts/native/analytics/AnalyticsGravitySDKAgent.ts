/*
 * Reports events, payments and common parameters to `GravityAnalytics` on iOS; with no Android
 * method named, the calls do nothing there. `open` sets the service up and then registers the
 * player. The app answers with an event, and only a number above 0 in it leads to the login. The
 * listener from `onInit` must therefore exist before `open` runs.
 */
import { registerClass } from '#framework/classes/registry';
import type { AnalyticsIdentity, EventValue } from '#platform/analytics/AnalyticsSDKAgent';
import type { AnalyticsSDKInfo } from '#platform/analytics/AnalyticsSDKInfo';
import { GravitySDKAgent } from '#platform/analytics/GravitySDKAgent';
import { callApp, numberOf, onAppEvent } from '../app';

const gravity = (method: string) => ({ iOS: ['GravityAnalytics', method] }) as const;

@registerClass('AnalyticsGravitySDKAgent')
export class AnalyticsGravitySDKAgent extends GravitySDKAgent {
  /**
   * The app receives each value as text, so true becomes 'true' and 5 becomes '5'.
   */
  setCommonParameters(key: string, value: EventValue): void {
    callApp(gravity('setSuperProperty:value:'), key, String(value));
  }

  protected override onInit(info: AnalyticsSDKInfo): void {
    super.onInit(info);
    onAppEvent('GRAVITY_REGISTER_RESULT', (text) => {
      if (numberOf(text) > 0) callApp(gravity('login'));
    });
  }

  protected open(uid: string, { unionId = '' }: AnalyticsIdentity, { appId, appKey }: AnalyticsSDKInfo): void {
    // Setup comes before the registration, which relies on it. A player without a `unionId` is set
    // up with an empty client id.
    callApp(gravity('setupWithAppId:accessToken:clientId:'), appId, appKey, unionId);
    callApp(gravity('registerWithUserId:version:'), uid, String(this.version));
  }

  protected pay(fen: number, orderId: string): void {
    callApp(gravity('payWithPrice:unit:orderId:'), String(fen), 'CNY', orderId);
  }

  protected track(name: string, parameters: Readonly<Record<string, EventValue>>): void {
    callApp(gravity('track:parameters:'), name, JSON.stringify(parameters));
  }
}
