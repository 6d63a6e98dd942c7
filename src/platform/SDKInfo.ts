import { CHANNEL, PLATFORM_TYPE } from './AppEnum';
import type { AdSDKInfo } from './ad/AdSDKInfo';
import type { AnalyticsSDKInfo } from './analytics/AnalyticsSDKInfo';
import type { LoginSDKInfo } from './login/LoginSDKInfo';
import type { PaySDKInfo } from './pay/PaySDKInfo';
import type { PluginInfo } from './plugin/PluginInfo';

/** The services of one runtime, with the settings of their agents. */
export class SDKInfo {
  platform = PLATFORM_TYPE.AUTO;
  channel = CHANNEL.NONE;
  /** Name of the channel at the game server. */
  requestChannel = '';
  analyticsSDKParameters: AnalyticsSDKInfo[] = [];
  /** Settings of the login agents. The first agent that the build contains is used by default. */
  loginSDKParameters: LoginSDKInfo[] = [];
  adSDKParameters: AdSDKInfo[] = [];
  paySDKParameter: PaySDKInfo | undefined;
  pluginParameters: PluginInfo[] = [];
  /**
   * Name of the Android store, such as "taptap". Empty for stores without a list of services, and on other runtimes.
   */
  android_native_channel = '';
}
