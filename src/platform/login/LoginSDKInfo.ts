import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** Its name picks the agent: `Login<name>SDKAgent`. */
export enum LoginChannel {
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
}
