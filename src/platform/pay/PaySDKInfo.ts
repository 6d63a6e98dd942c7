import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** Its name picks the agent: `Pay<name>SDKAgent`. */
export enum PayChannel {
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
  /** Each payment is checked against the legal limits of minors. */
  antiAddiction = false;
  productIds: string[] = [];

  private constructor(readonly channel: PayChannel) {
    super();
  }

  static createWebPayInfo(values: SDKArguments): PaySDKInfo {
    return new PaySDKInfo(PayChannel.Default).setArgs(values);
  }
}
