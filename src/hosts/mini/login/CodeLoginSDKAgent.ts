import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { callRuntime } from '../MiniGame';
import { runtime } from '../runtime';
import { limitSilentLogin } from './loginTimeouts';

/**
 * Base class for the logins of WeChat and QQ. Sends a code that proves who the player is. If the player allows it, also
 * sends signed data about the player.
 */
export abstract class CodeLoginSDKAgent extends ChannelLoginSDKAgent {
  readonly isSilent = true;
  protected readonly proof = 'authCode';

  canLogIn(): boolean {
    return runtime.game.login !== undefined;
  }

  protected async enter(): Promise<LoginResult> {
    const { code, errMsg } = await limitSilentLogin(callRuntime(runtime.game.login, {}));
    return code ? { isSuccess: true, code } : this.failureResult(errMsg);
  }

  protected loginCredentials({ code, signature, rawData, encryptedData, iv }: LoginResult): Record<string, string> {
    return {
      authCode: code ?? '',
      authSign: signature ?? '',
      authRawData: rawData ?? '',
      authEncryptedData: encryptedData ?? '',
      authIv: iv ?? '',
      appid: this.appId(),
    };
  }
}
