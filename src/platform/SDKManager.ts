import { AdSDKManager } from './ad/AdSDKManager';
import type { AnalyticsIdentity } from './analytics/AnalyticsSDKAgent';
import { AnalyticsSDKManager } from './analytics/AnalyticsSDKManager';
import { LoginSDKManager } from './login/LoginSDKManager';
import { openedLinks } from './openedLinks';
import { PlatformManager } from './PlatformManager';
import { PaySDKManager } from './pay/PaySDKManager';
import { PluginManager } from './plugin/PluginManager';
import { isConsentMissing } from './privacyConsent';
import type { SDKInfo } from './SDKInfo';

/** The services of the channel for which this build was made. */
export class SDKManager {
  static readonly Ad = new AdSDKManager();
  static readonly Analytics = new AnalyticsSDKManager();
  static readonly Login = new LoginSDKManager();
  static readonly Pay = new PaySDKManager();
  static readonly Plugin = PluginManager.instance;
  /** undefined before `setupWithSDKConfig`. */
  static sdkInfo: SDKInfo | undefined;

  static get Platform(): PlatformManager {
    return PlatformManager.instance;
  }

  static setupWithSDKConfig(info: SDKInfo): void {
    SDKManager.sdkInfo = info;
    SDKManager.Analytics.keepCalls();
    SDKManager.Login.setup(info.loginSDKParameters);
    SDKManager.Pay.setup(info.paySDKParameter);
    SDKManager.Plugin.setup(info.pluginParameters);
    SDKManager.startTracking();
  }

  /**
   * Starts analytics and ads, which send data about the player. Does nothing while the player must still accept the
   * privacy policy, so call it again afterwards.
   */
  static startTracking(): void {
    const { Ad, Analytics, Login, sdkInfo } = SDKManager;
    if (!sdkInfo || !Analytics.isKeepingCalls || isConsentMissing(Login.getIsNativeAggreg())) return;
    Analytics.setup(sdkInfo.analyticsSDKParameters);
    Ad.setup(sdkInfo.adSDKParameters);
  }

  /** Tells the services who the player is. Called after the login. */
  static setUserId(uid: string, identity: AnalyticsIdentity): void {
    openedLinks.setPlayer(uid);
    SDKManager.Analytics.setUserId(uid, identity);
    SDKManager.Login.setUserId(uid);
    SDKManager.Platform.setUserId(uid);
    SDKManager.Pay.setUserId(uid);
    SDKManager.Ad.setUserId(uid);
  }
}
