import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { WindowLogin } from '#platform/login/WindowLogin';
import { callRuntime } from '../MiniGame';
import type { TokenAnswer } from '../QuickGame';
import { runtime } from '../runtime';

/** Base class for the logins of vivo and OPPO, which prove by a token who the player is. */
export abstract class TokenLoginSDKAgent extends ChannelLoginSDKAgent {
  protected readonly proof = 'token';
  /** Secret. Set by each login. */
  protected token = '';
  private readonly window = new WindowLogin<TokenAnswer>();

  canLogIn(): boolean {
    return runtime.quick.login !== undefined;
  }

  protected requestToken(): Promise<TokenAnswer> {
    return this.window.run(() => callRuntime(runtime.quick.login, {}));
  }

  protected loginCredentials(): Record<string, string> {
    return { token: this.token };
  }
}
