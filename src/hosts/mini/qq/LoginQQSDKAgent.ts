/*
 * Builds the request that logs a QQ player in on the game server. The inherited agent turns the
 * login result into credentials; this class supplies the login type and the QQ message that
 * carries them.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { make } from '#schema/codec';
import { EnMid, NcQqAuthLoginSchema } from '#schema/pb';
import { CodeLoginSDKAgent } from '../login/CodeLoginSDKAgent';

@registerClass('LoginQQSDKAgent')
export class LoginQQSDKAgent extends CodeLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_QQ_AUTH;

  serverLoginRequest(result: LoginResult): NetworkRequest {
    return NetworkManager.session.POST(
      EnMid.MID_NC_QQ_AUTH_LOGIN,
      make(NcQqAuthLoginSchema, this.loginCredentials(result)),
    );
  }
}
