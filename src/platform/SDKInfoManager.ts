/*
 * Builds records of the analytics, login, ad, payment and plugin settings for the runtimes, and
 * holds them in one list. Creating the manager fills that list at once, with ids and keys from the
 * shared `channelSettings`. The builders hand a platform and a partial set of fields to
 * `createInfo`, which copies them over the defaults of a new `SDKInfo`; only the Android record
 * comes from the store object of the native app. Nothing here picks the record for the current
 * runtime: `platform` tells them apart.
 */
import { Logger } from '#framework/host/Logger';
import { CHANNEL, PLATFORM_TYPE } from './AppEnum';
import { AdSDKInfo } from './ad/AdSDKInfo';
import { AnalyticsSDKInfo } from './analytics/AnalyticsSDKInfo';
import { channelSettings } from './channelSettings';
import { LoginSDKInfo } from './login/LoginSDKInfo';
import { native } from './nativeApp';
import { PaySDKInfo } from './pay/PaySDKInfo';
import { APP_STORE_PRICES, appStoreProductId } from './pay/storePrices';
import { PluginInfo } from './plugin/PluginInfo';
import { SDKInfo } from './SDKInfo';

/** Creates the lists of services for all runtimes. */
export class SDKInfoManager {
  /**
   * Filled while the instance is constructed, so `channelSettings` and `native.app` must have
   * their values by then. Later changes to them don't rebuild the list.
   */
  readonly sdkInfos: readonly SDKInfo[] = this.createSDKInfo();

  private createSDKInfo(): SDKInfo[] {
    // Runs all builders on whichever runtime the game is on, so an exception in one of them
    // prevents the manager from being created anywhere. The list has nine entries with an Android
    // store and eight without.
    return [
      this.createWechatMiniGameInfo(),
      this.createWebInfo(),
      ...this.createNativeAndroidInfo(),
      this.createAppleInfo(),
      this.createQQMiniGameInfo(),
      this.createByteDanceInfo(),
      this.createHuaweiMiniInfo(),
      this.createMiniVivoInfo(),
      this.createOppoMiniInfo(),
    ];
  }

  /** Returns the services of the Android store for which the app was built, or nothing on other runtimes. */
  private createNativeAndroidInfo(): SDKInfo[] {
    const { app } = native;
    // An empty array adds nothing when it is spread into the list, so no placeholder entry appears
    // without a store.
    if (!app?.store) return [];
    Logger.info('SDKInfoManager_createSDKInfo', app.getNativeChannel());
    return [app.store.createInfo()];
  }

  private createWechatMiniGameInfo(): SDKInfo {
    const { appId, gravityKey } = channelSettings;
    // `requestChannel` is not given, so it keeps the empty default. The name "wechat_mini" reaches
    // only analytics.
    return createInfo(PLATFORM_TYPE.MiniWechat, {
      analyticsSDKParameters: [
        AnalyticsSDKInfo.createGravityInfo({ appId, appKey: gravityKey }),
        mainAnalyticsInfo('wechat_mini'),
      ],
      loginSDKParameters: [LoginSDKInfo.createMiniWechatLoginInfo({ appId })],
      adSDKParameters: [AdSDKInfo.createMiniWechatAdInfo({})],
      paySDKParameter: PaySDKInfo.createMiniWechatPayInfo({}),
    });
  }

  private createWebInfo(): SDKInfo {
    // The only list in this class that fills `pluginParameters`; the others built here keep the
    // empty array.
    return createInfo(PLATFORM_TYPE.WEB, {
      analyticsSDKParameters: [mainAnalyticsInfo('web')],
      loginSDKParameters: [LoginSDKInfo.createWebLoginInfo({})],
      adSDKParameters: [AdSDKInfo.createWebAdInfo({})],
      paySDKParameter: PaySDKInfo.createWebPayInfo({}),
      pluginParameters: [PluginInfo.createMiniWechatAdInfo()],
    });
  }

  private createAppleInfo(): SDKInfo {
    // Gravity has its own app id here, whereas the WeChat mini game passes its `appId` to it. The
    // key is the same for both.
    const { appId, universalLink, gravityAppId, gravityKey, adAppId } = channelSettings;
    const pay = PaySDKInfo.createApplePayInfo({});
    pay.antiAddiction = true;
    // `map` also passes the index as a second argument, so an optional second parameter in
    // `appStoreProductId` would receive it.
    pay.productIds = APP_STORE_PRICES.map(appStoreProductId);
    // Keep the order of the login entries, because it decides the default: WeChat, then Apple,
    // then web.
    return createInfo(PLATFORM_TYPE.IOS, {
      channel: CHANNEL.iOS,
      analyticsSDKParameters: [
        mainAnalyticsInfo('ios'),
        AnalyticsSDKInfo.createGravityInfo({ appId: gravityAppId, appKey: gravityKey }),
      ],
      loginSDKParameters: [
        LoginSDKInfo.createWechatLoginInfo({ appId, serverUrl: universalLink }),
        LoginSDKInfo.createAppleLoginInfo({}),
        LoginSDKInfo.createWebLoginInfo({}),
      ],
      adSDKParameters: [AdSDKInfo.createToBidAdInfo({ appId: adAppId })],
      paySDKParameter: pay,
    });
  }

  private createQQMiniGameInfo(): SDKInfo {
    // Uses the same `appId` setting as the WeChat entry, so both entries carry the same id in any
    // one build.
    return createInfo(PLATFORM_TYPE.QQ, {
      analyticsSDKParameters: [mainAnalyticsInfo('qq_mini')],
      loginSDKParameters: [LoginSDKInfo.createMiniQQLoginInfo({ appId: channelSettings.appId })],
      adSDKParameters: [AdSDKInfo.createMiniQQAdInfo({})],
      paySDKParameter: PaySDKInfo.createMiniQQPayPayInfo({}),
    });
  }

  private createByteDanceInfo(): SDKInfo {
    // One constant keeps the name equal for the game server, analytics and login.
    const gameChannel = 'TOOYUE';
    return createInfo(PLATFORM_TYPE.BYTEDANCE, {
      requestChannel: gameChannel,
      analyticsSDKParameters: [mainAnalyticsInfo(gameChannel)],
      loginSDKParameters: [LoginSDKInfo.createByteDanceLoginInfo({ appId: channelSettings.appId, gameChannel })],
      adSDKParameters: [AdSDKInfo.createMiniTTAdInfo({})],
      paySDKParameter: PaySDKInfo.createMiniTTPayInfo({}),
    });
  }

  private createHuaweiMiniInfo(): SDKInfo {
    const { appId, payPublicKey } = channelSettings;
    // Payment receives this name too, along with the public key as its `appKey`.
    const gameChannel = 'HUAWEI_MINI';
    return createInfo(PLATFORM_TYPE.HUAWEI_MINI, {
      requestChannel: gameChannel,
      analyticsSDKParameters: [mainAnalyticsInfo(gameChannel)],
      loginSDKParameters: [LoginSDKInfo.createHuaweiMiniLoginInfo({ appId, gameChannel })],
      adSDKParameters: [AdSDKInfo.createMiniHuaweiAdInfo({})],
      paySDKParameter: PaySDKInfo.createMiniHuaweiPayPayInfo({ appId, gameChannel, appKey: payPublicKey }),
    });
  }

  private createMiniVivoInfo(): SDKInfo {
    const { appId } = channelSettings;
    // Unlike for Huawei, login and payment get only the app id, so the channel name goes just to
    // the game server and analytics.
    return createInfo(PLATFORM_TYPE.MiniVivo, {
      requestChannel: 'MINI_VIVO',
      analyticsSDKParameters: [mainAnalyticsInfo('MINI_VIVO')],
      loginSDKParameters: [LoginSDKInfo.createMiniVivoLoginInfo({ appId })],
      adSDKParameters: [AdSDKInfo.createMiniVivoAdInfo()],
      paySDKParameter: PaySDKInfo.createMiniVivoPayInfo({ appId }),
    });
  }

  private createOppoMiniInfo(): SDKInfo {
    const { appId } = channelSettings;
    // The analytics name has no underscore, unlike `requestChannel`, so one constant cannot
    // replace both without changing a reported name.
    return createInfo(PLATFORM_TYPE.OPPO_MINI, {
      requestChannel: 'OPPO_MINI',
      analyticsSDKParameters: [mainAnalyticsInfo('OPPOMINI')],
      loginSDKParameters: [LoginSDKInfo.createMiniOppoLoginInfo({ appId })],
      adSDKParameters: [AdSDKInfo.createMiniOppo({})],
      paySDKParameter: PaySDKInfo.createMiniOppoPayInfo({ appId }),
    });
  }
}

/** Creates the list of services for a runtime. */
export const createInfo = (platform: PLATFORM_TYPE, services: Partial<SDKInfo>): SDKInfo =>
  Object.assign(new SDKInfo(), { platform }, services);

/** Returns the settings of the analytics service that all runtimes use. */
export const mainAnalyticsInfo = (gameChannel: string): AnalyticsSDKInfo =>
  AnalyticsSDKInfo.createTAInfo({
    appId: channelSettings.analyticsAppId,
    serverUrl: channelSettings.analyticsUrl,
    gameChannel,
  });
