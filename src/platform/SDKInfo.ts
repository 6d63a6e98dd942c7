import { CHANNEL, PLATFORM_TYPE } from './AppEnum';
import type { AdSDKInfo } from './ad/AdSDKInfo';
import type { AnalyticsSDKInfo } from './analytics/AnalyticsSDKInfo';
import type { LoginSDKInfo } from './login/LoginSDKInfo';
import type { PaySDKInfo } from './pay/PaySDKInfo';
import type { PluginInfo } from './plugin/PluginInfo';

/** The services of one runtime: which agents there are, in which order, and with what they are set up. */
export class SDKInfo {
  platform = PLATFORM_TYPE.AUTO;
  channel = CHANNEL.NONE;
  /** The channel's name for the game server. */
  requestChannel = '';
  analyticsSDKParameters: AnalyticsSDKInfo[] = [];
  /** The first whose agent exists is the default one. */
  loginSDKParameters: LoginSDKInfo[] = [];
  adSDKParameters: AdSDKInfo[] = [];
  paySDKParameter: PaySDKInfo | undefined;
  pluginParameters: PluginInfo[] = [];
  /** The Android store whose build this is, else empty. */
  android_native_channel = '';
}
