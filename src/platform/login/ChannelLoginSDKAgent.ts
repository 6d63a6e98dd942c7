import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import type { JoinRecord } from '#net/ports';
import { EnMid } from '#schema/pb';
import { SDKAgent } from '../SDKAgent';
import { ELoginType } from './ELoginType';
import type { ILoginSDKAgent, LoginResult } from './ILoginSDKAgent';
import type { LoginSDKInfo } from './LoginSDKInfo';

/** Base class for logins with an account of a channel. */
export abstract class ChannelLoginSDKAgent extends SDKAgent<LoginSDKInfo> implements ILoginSDKAgent {
  protected parameter: LoginSDKInfo | undefined;
  protected abstract readonly type: ELoginType;
  /**
   * Name of the field in `loginCredentials` by which the game server recognises the player. A login without it fails.
   * Empty for guests.
   */
  protected abstract readonly proof: string;

  abstract serverLoginRequest(result: LoginResult): NetworkRequest;

  /** Logs in at the channel. A rejection counts as a failed login. */
  protected abstract enter(): Promise<LoginResult>;

  /** Returns the data for the login at the game server. */
  protected abstract loginCredentials(result: LoginResult): JoinRecord['data'];

  login(callback: (success: boolean, result: LoginResult) => void): void {
    this.enter()
      .then((result) => {
        if (result.isSuccess && this.proof && !this.loginCredentials(result)?.[this.proof])
          throw new Error('The channel did not report who the player is.');
        return result;
      })
      .catch((error: unknown) => this.failureResult(error))
      .then((result) => callback(result.isSuccess, result));
  }

  autoLoginRequest(): NetworkRequest {
    return NetworkManager.session.POST(EnMid.MID_NC_AUTO_LOGIN);
  }

  socketLoginParameters(result: LoginResult): JoinRecord {
    return { type: this.type, data: this.loginCredentials(result) };
  }

  socketAutoLoginParameters(): JoinRecord {
    return { type: ELoginType.TYPE_TOKEN };
  }

  appId(): string {
    return this.parameter?.appId ?? '';
  }

  setUserId(_uid: string): void {}

  protected onInit(parameter: LoginSDKInfo): void {
    this.parameter = parameter;
  }

  protected onDestroy(): void {}

  protected failureResult(error: unknown): LoginResult {
    return { isSuccess: false, error };
  }
}
