import { withTimeout } from '#framework/withTimeout';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { ask } from '../MiniGame';
import { runtime } from '../runtime';

/** Milliseconds. This login needs nothing of the player. */
const PATIENCE = 15_000;

/** Runtimes of WeChat's kind prove the player by a code, and by what they sign when he agrees to tell who he is. */
export abstract class CodeLoginSDKAgent extends ChannelLoginSDKAgent {
  canLogIn(): boolean {
    return runtime.game.login !== undefined;
  }

  protected async enter(): Promise<LoginResult> {
    const answer = ask(runtime.game.login, {});
    const { code, errMsg } = await withTimeout(answer, PATIENCE, 'The runtime does not tell who plays.');
    return code ? { isSuccess: true, code } : this.failed(errMsg);
  }

  protected proof({ code, signature, rawData, encryptedData, iv }: LoginResult): Record<string, string> {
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
