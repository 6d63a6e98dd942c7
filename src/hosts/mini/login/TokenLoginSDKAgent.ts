import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { runtime } from '../runtime';

/** Some phone makers hand out a token at each login, and it proves the player until the next one. */
export abstract class TokenLoginSDKAgent extends ChannelLoginSDKAgent {
  /** A credential. */
  protected token = '';

  canLogIn(): boolean {
    return runtime.quick.login !== undefined;
  }

  protected loginCredentials(): Record<string, string> {
    return { token: this.token };
  }
}
