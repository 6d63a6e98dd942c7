/** What a service's agent is set up with; the values come with the build. */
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
  /** A credential. */
  appKey = '';
  serverUrl = '';
  gameChannel = '';

  setArgs({ debug = false, appId = '', appKey = '', serverUrl = '', gameChannel = '' }: SDKArguments): this {
    Object.assign(this, { debug, appId, appKey, serverUrl, gameChannel });
    return this;
  }
}
