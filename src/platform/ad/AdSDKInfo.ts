/*
 * Pairs the settings of an ad service with the channel that selects its agent. Each factory fixes
 * one channel and, where it takes values, copies them in with `setArgs`. `AdSDKManager.setup` then
 * builds the agent's class name from the channel and passes the whole object to the agent's
 * `init`.
 */
import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** The name of a value selects the class of the agent: `Ad<name>SDKAgent`. */
export enum AdChannel {
  Default = 0,
  WX = 1,
  TT = 2,
  TopOn = 3,
  QQ = 4,
  ToBid = 5,
  Huawei = 6,
  Vivo = 7,
  Oppo = 8,
  Mpg = 9,
  DN = 10,
  TapTap = 11,
}

export class AdSDKInfo extends SDKParameter {
  /**
   * Private, so that instances only come from the factories below, each with a fixed channel.
   */
  private constructor(readonly channel: AdChannel) {
    super();
  }

  static createWebAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.Default).setArgs(values);
  }

  static createMiniWechatAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.WX).setArgs(values);
  }

  static createMiniQQAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.QQ).setArgs(values);
  }

  static createMiniTTAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.TT).setArgs(values);
  }

  static createMiniHuaweiAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.Huawei).setArgs(values);
  }

  static createMiniOppo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.Oppo).setArgs(values);
  }

  static createDNAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.DN).setArgs(values);
  }

  static createToBidAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.ToBid).setArgs(values);
  }

  static createTapTapAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.TapTap).setArgs(values);
  }

  /**
   * Takes no values, so `debug` stays false and the strings stay empty, as `SDKParameter` sets
   * them.
   */
  static createMiniVivoAdInfo(): AdSDKInfo {
    return new AdSDKInfo(AdChannel.Vivo);
  }

  static create233AdInfo(): AdSDKInfo {
    return new AdSDKInfo(AdChannel.Mpg);
  }
}
