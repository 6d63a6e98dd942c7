/*
 * Pairs a login channel with the arguments of its SDK. The constructor is private, so the static
 * methods decide which channel goes with which build. `LoginSDKManager.setup` takes the resulting
 * list, derives the agent's class name from the channel and passes the whole object to `init` if
 * the agent is an `SDKAgent`.
 */
import { channelSettings } from '../channelSettings';
import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** The name of a value selects the class of the agent: `Login<name>SDKAgent`. */
export enum LoginChannel {
  /**
   * The values must stay numeric, because only then does `LoginChannel[2]` give "MiniWechat",
   * which leads to `LoginMiniWechatSDKAgent`. Renaming a member also changes the class name that
   * is looked up.
   */
  Default = 0,
  Wechat = 1,
  MiniWechat = 2,
  Apple = 3,
  QQ = 4,
  TOOYUE = 5,
  QuickGame = 6,
  HuaweiMini = 7,
  MiniVivo = 8,
  MiniOppo = 9,
  Dn = 10,
  NB = 11,
  Mqaw = 12,
}

export class LoginSDKInfo extends SDKParameter {
  private constructor(readonly channel: LoginChannel) {
    super();
  }

  static createWebLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.Default).setArgs(values);
  }

  static createMiniWechatLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.MiniWechat).setArgs(values);
  }

  /**
   * The agent is looked up as `LoginTOOYUESDKAgent`, after the channel and not after this method.
   */
  static createByteDanceLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.TOOYUE).setArgs(values);
  }

  static createMiniQQLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.QQ).setArgs(values);
  }

  static createHuaweiMiniLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.HuaweiMini).setArgs(values);
  }

  static createMiniVivoLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.MiniVivo).setArgs(values);
  }

  static createMiniOppoLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.MiniOppo).setArgs(values);
  }

  static createAndroidQuickLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.QuickGame).setArgs(values);
  }

  static createAppleLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.Apple).setArgs(values);
  }

  static createWechatLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.Wechat).setArgs(values);
  }

  static createNBLoginInfo(values: SDKArguments): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.NB).setArgs(values);
  }

  /**
   * Reads `channelSettings.appId` at the moment of the call, so the settings must be filled
   * before.
   */
  static createDnLogininInfo(): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.Dn).setArgs({ appId: channelSettings.appId });
  }

  static createMqawLoginInfo(): LoginSDKInfo {
    return new LoginSDKInfo(LoginChannel.Mqaw);
  }
}
