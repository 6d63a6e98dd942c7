import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { ask } from '../MiniGame';
import { runtime } from '../runtime';
import { silentLogin } from './loginTimeouts';

/** Runtimes of WeChat's kind prove the player by a code, and by what they sign when he agrees to tell who he is. */
export abstract class CodeLoginSDKAgent extends ChannelLoginSDKAgent {
  readonly isSilent = true;

  canLogIn(): boolean {
    return runtime.game.login !== undefined;
  }

  protected async enter(): Promise<LoginResult> {
    const { code, errMsg } = await silentLogin(ask(runtime.game.login, {}));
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
