import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { runtime } from '../runtime';

/** Base class for the logins of vivo and OPPO, which prove by a token who the player is. */
export abstract class TokenLoginSDKAgent extends ChannelLoginSDKAgent {
  /** Secret. Set by each login. */
  protected token = '';

  canLogIn(): boolean {
    return runtime.quick.login !== undefined;
  }

  protected loginCredentials(): Record<string, string> {
    return { token: this.token };
  }
}
