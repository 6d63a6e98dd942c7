/*
 * Describes how the game is set up to take payments: which agent class handles them and whether
 * spending checks apply. A static factory fixes these two choices for its platform and, where the
 * platform supplies arguments, passes them to `setArgs`. `PaySDKManager.setup` then creates the
 * agent from `channel`, and `pay` reads `antiAddiction` before each charge.
 */
import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** The name of a value selects the class of the agent: `Pay<name>SDKAgent`. */
export enum PayChannel {
  /**
   * The reverse mapping of this numeric enum supplies the name: 0 gives "Default", hence
   * `PayDefaultSDKAgent`. Renaming a member therefore breaks the lookup unless the registered
   * class name changes too.
   */
  Default = 0,
  Midas = 1,
  Apple = 2,
  QQ = 3,
  TY = 4,
  QuickGame = 5,
  WeChat = 6,
  HuaweiMini = 7,
  Vivo = 8,
  Oppo = 9,
  Dn = 10,
  NB = 11,
  Mqaw = 12,
}

export class PaySDKInfo extends SDKParameter {
  productIds: string[] = [];

  private constructor(
    readonly channel: PayChannel,
    /** True if payments are checked by `AntiAddictionFlow`, which limits the spending of minors. */
    public antiAddiction = false,
  ) {
    super();
  }

  static createWebPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Default).setArgs(values);
  }

  /**
   * Selects `PayMidasSDKAgent`; the `WeChat` channel belongs to `createAndroidPayInfo`.
   */
  static createMiniWechatPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Midas).setArgs(values);
  }

  static createMiniQQPayPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.QQ).setArgs(values);
  }

  static createMiniTTPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.TY).setArgs(values);
  }

  static createMiniHuaweiPayPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.HuaweiMini).setArgs(values);
  }

  static createMiniVivoPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Vivo).setArgs(values);
  }

  static createMiniOppoPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Oppo).setArgs(values);
  }

  static createApplePayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Apple).setArgs(values);
  }

  /**
   * With `true`, `pay` calls the agent only after `AntiAddictionFlow.checkPay` resolves; a
   * rejection ends the purchase with `PayFailCode.AntiAddiction`.
   */
  static createAndroidQuickPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.QuickGame, true).setArgs(values);
  }

  static createAndroidPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.WeChat, true).setArgs(values);
  }

  /**
   * Passes on only the id, because the argument is spelled `appid` here but `appId` in `setArgs`.
   */
  static createDnPayInfo({ appid }: { readonly appid: string }): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Dn, true).setArgs({ appId: appid });
  }

  static createNBPayInfo(): PaySDKInfo {
    return new PaySDKInfo(PayChannel.NB);
  }

  static createMqawPayInfo(): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Mqaw);
  }
}
