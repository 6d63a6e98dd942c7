/*
 * Pairs the arguments of an analytics service with its channel. The constructor is private, so
 * outside code gets an instance for a fixed channel from the static methods.
 */
import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** Analytics services. The values can be combined with `|`. */
export enum AnalyticsChannel {
  /**
   * `AnalyticsSDKManager` builds the agent's class name from the member name, such as
   * `AnalyticsTASDKAgent`, so renaming a member needs the same change there.
   */
  Default = 0,
  TA = 1,
  Gravity = 2,
  DN = 4,
  NB = 8,
  All = 65535,
}

export class AnalyticsSDKInfo extends SDKParameter {
  private constructor(readonly channel: AnalyticsChannel) {
    super();
  }

  static createTAInfo(values: SDKArguments): AnalyticsSDKInfo {
    return new AnalyticsSDKInfo(AnalyticsChannel.TA).setArgs(values);
  }

  static createGravityInfo(values: SDKArguments): AnalyticsSDKInfo {
    return new AnalyticsSDKInfo(AnalyticsChannel.Gravity).setArgs(values);
  }

  static createDNInfo(values: SDKArguments): AnalyticsSDKInfo {
    return new AnalyticsSDKInfo(AnalyticsChannel.DN).setArgs(values);
  }

  static createNBInfo(): AnalyticsSDKInfo {
    return new AnalyticsSDKInfo(AnalyticsChannel.NB);
  }
}
