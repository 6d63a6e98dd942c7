/*
 * Forwards analytics events to a Gravity client and reads back which advertisement belongs to the
 * player. `open` creates the client and starts `register` in the background. When the queried user
 * arrives, its advertisement data goes through `SDKManager.Analytics` as common parameters. Until
 * `open` has produced a client, the sending methods do nothing.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import type { AnalyticsIdentity, EventValue } from '#platform/analytics/AnalyticsSDKAgent';
import type { AnalyticsSDKInfo } from '#platform/analytics/AnalyticsSDKInfo';
import { GravitySDKAgent } from '#platform/analytics/GravitySDKAgent';
import { SDKManager } from '#platform/SDKManager';
import { AUTO_TRACK, analyticsServices, type Gravity, type GravityUser, type Properties } from '../analytics/services';

/**
 * Sends events to Gravity, which knows the advertisement that brought the player to the game. Data about this
 * advertisement is added to all later analytics events.
 */
@registerClass('AnalyticsGravitySDKAgent')
export class AnalyticsGravitySDKAgent extends GravitySDKAgent {
  private gravity: Gravity | undefined;

  setCommonParameters(key: string, value: EventValue): void {
    this.gravity?.setSuperProperties({ [key]: value });
  }

  protected open(uid: string, identity: AnalyticsIdentity, { appKey, debug }: AnalyticsSDKInfo): void {
    this.gravity = analyticsServices.openGravity?.({
      accessToken: appKey,
      clientId: identity.unionId ?? '',
      autoTrack: AUTO_TRACK,
      name: 'gravity_analytics',
      enableLog: debug,
      debugMode: debug ? 'debug' : 'none',
    });
    // Not awaited, so `open` returns before the registration has finished. `register` catches its
    // own errors, so no rejection is left unhandled.
    if (this.gravity) void this.register(this.gravity, uid, identity);
  }

  protected pay(fen: number, orderId: string): void {
    this.gravity?.payEvent(fen, 'CNY', orderId, '', '');
  }

  protected track(name: string, parameters: Properties): void {
    this.gravity?.track(name, parameters);
  }

  private async register(gravity: Gravity, name: string, identity: AnalyticsIdentity): Promise<void> {
    const { channel = 'base_channel', openId = '', unionId = '' } = identity;
    try {
      // The calls run in sequence: the client is initialised, then the player is registered, and
      // only then are the two events sent and the user queried.
      await gravity.init();
      await gravity.register({ name, channel, version: this.version, wx_openid: openId, wx_unionid: unionId });
      gravity.registerEvent();
      gravity.loginEvent();
      // A missing answer or an empty list leaves `user` undefined, and then no advertisement
      // parameters are set.
      const [user] = (await gravity.queryUser()).data?.user_list ?? [];
      if (user) addAdParameters(user);
    } catch (error) {
      Logger.warn('引力统计上报异常', error);
    }
  }
}

function addAdParameters({ aid, advertiser_id, click_company, channel, bytedance_v2: campaign }: GravityUser): void {
  const parameters = {
    ad_id: aid,
    advertiser_id,
    click_company: click_company || 'nature',
    user_channel: channel,
    ...(campaign && { project_id: campaign.project_id, promotion_id: campaign.promotion_id }),
  };
  // Null and undefined values become empty strings, so `aid: undefined` is set as `ad_id: ''`.
  // Without a campaign, its two ids are not set at all.
  for (const [key, value] of Object.entries(parameters)) SDKManager.Analytics.setCommonParameters(key, value ?? '');
}
