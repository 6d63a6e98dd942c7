/*
 * Logs in on OPPO with a token from the runtime. `enter` stores the token in the agent, and
 * `serverLoginRequest` reads it from there rather than from a result, so the request carries the
 * token of the latest login.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { make } from '#schema/codec';
import { EnMid, NcOppoAuthLoginSchema } from '#schema/pb';
import { TokenLoginSDKAgent } from '../login/TokenLoginSDKAgent';
import type { RuntimeError } from '../MiniGame';

@registerClass('LoginMiniOppoSDKAgent')
export class LoginMiniOppoSDKAgent extends TokenLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_OPPO_AUTH;

  serverLoginRequest(): NetworkRequest {
    return NetworkManager.session.POST(
      EnMid.MID_NC_OPPO_AUTH_LOGIN,
      make(NcOppoAuthLoginSchema, this.loginCredentials()),
    );
  }

  protected async enter(): Promise<LoginResult> {
    const answer = await this.requestToken();
    if (!answer.data) return this.failureResult(answer);
    // A missing token overwrites the previous one with an empty text, so an old token is not sent
    // again.
    this.token = answer.data.token ?? '';
    return { isSuccess: true, code: this.token };
  }

  protected override failureResult(error: RuntimeError): LoginResult {
    // Keeps the base result but replaces its code, with "-1" where the runtime gave none.
    return { ...super.failureResult(error), code: String(error.errCode ?? -1) };
  }
}
