import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** Its name picks the agent: `Ad<name>SDKAgent`. */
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
  private constructor(readonly channel: AdChannel) {
    super();
  }

  static createWebAdInfo(values: SDKArguments): AdSDKInfo {
    return new AdSDKInfo(AdChannel.Default).setArgs(values);
  }
}
