import { PLATFORM_TYPE } from './AppEnum';
import { AdSDKInfo } from './ad/AdSDKInfo';
import { AnalyticsSDKInfo } from './analytics/AnalyticsSDKInfo';
import { buildSettings } from './buildSettings';
import { LoginSDKInfo } from './login/LoginSDKInfo';
import { PaySDKInfo } from './pay/PaySDKInfo';
import { SDKInfo } from './SDKInfo';

/** Knows the service sets of all runtimes. */
export class SDKInfoManager {
  readonly sdkInfos: readonly SDKInfo[] = this.createSDKInfo();

  private createSDKInfo(): SDKInfo[] {
    return [this.createWebInfo()];
  }

  private createWebInfo(): SDKInfo {
    const info = new SDKInfo();
    info.platform = PLATFORM_TYPE.WEB;
    info.analyticsSDKParameters = [
      AnalyticsSDKInfo.createTAInfo({
        appId: buildSettings.analyticsAppId,
        serverUrl: buildSettings.analyticsUrl,
        gameChannel: 'web',
      }),
    ];
    info.loginSDKParameters = [LoginSDKInfo.createWebLoginInfo({})];
    info.adSDKParameters = [AdSDKInfo.createWebAdInfo({})];
    info.paySDKParameter = PaySDKInfo.createWebPayInfo({});
    return info;
  }
}
