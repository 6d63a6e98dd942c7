/** Settings of an agent. */
export interface SDKArguments {
  readonly debug?: boolean;
  readonly appId?: string;
  readonly appKey?: string;
  readonly serverUrl?: string;
  readonly gameChannel?: string;
}

export class SDKParameter {
  debug = false;
  appId = '';
  appKey = '';
  serverUrl = '';
  gameChannel = '';

  /**
   * Overwrites all five fields, so a setting left out of the argument goes back to false or ''.
   * Returns `this` for use in factories.
   */
  setArgs({ debug = false, appId = '', appKey = '', serverUrl = '', gameChannel = '' }: SDKArguments): this {
    Object.assign(this, { debug, appId, appKey, serverUrl, gameChannel });
    return this;
  }
}
