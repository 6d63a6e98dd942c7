/*
 * Logs a player in on vivo with a token. `enter` requests the token and keeps it in the agent, so
 * the later requests need no login result and use the inherited credentials. The automatic login
 * sends the same request as the normal one, and the socket gets the same credentials with the
 * login type.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import type { JoinRecord } from '#net/ports';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { make } from '#schema/codec';
import { EnMid, NcVivoAuthLoginSchema } from '#schema/pb';
import { TokenLoginSDKAgent } from '../login/TokenLoginSDKAgent';

@registerClass('LoginMiniVivoSDKAgent')
export class LoginMiniVivoSDKAgent extends TokenLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_VIVO_AUTH;

  serverLoginRequest(): NetworkRequest {
    return NetworkManager.session.POST(
      EnMid.MID_NC_VIVO_AUTH_LOGIN,
      make(NcVivoAuthLoginSchema, this.loginCredentials()),
    );
  }

  override autoLoginRequest(): NetworkRequest {
    return this.serverLoginRequest();
  }

  override socketAutoLoginParameters(): JoinRecord {
    return { type: this.type, data: this.loginCredentials() };
  }

  protected async enter(): Promise<LoginResult> {
    const { data, errMsg } = await this.requestToken();
    // An empty token counts as a failure too, and `this.token` then keeps its previous value.
    if (!data?.token) return this.failureResult(errMsg);
    this.token = data.token;
    return { isSuccess: true, code: this.token };
  }
}
