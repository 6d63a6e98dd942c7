import { type SDKArguments, SDKParameter } from '../SDKParameter';

/** The name of a value selects the class of the agent: `Plugin<name>Agent`. */
export enum PluginName {
  Default = 0,
  WXRActivity = 1,
}

export class PluginInfo extends SDKParameter {
  private constructor(readonly channel: PluginName) {
    super();
  }

  static createMiniWechatAdInfo(values: SDKArguments = {}): PluginInfo {
    return new PluginInfo(PluginName.WXRActivity).setArgs(values);
  }
}
