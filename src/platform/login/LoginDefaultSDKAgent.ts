/*
 * Opens no window and asks no SDK: `login` reports success at once, so the real check is left to
 * the server requests. The visitor request pairs with `TYPE_GUEST`, the automatic one with
 * `TYPE_TOKEN`. The class keeps no state.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import type { JoinRecord } from '#net/ports';
import { EnMid } from '#schema/pb';
import { ELoginType } from './ELoginType';
import type { ILoginSDKAgent, LoginResult } from './ILoginSDKAgent';

/** Logs in as a guest, without a channel. */
@registerClass('LoginDefaultSDKAgent')
export class LoginDefaultSDKAgent implements ILoginSDKAgent {
  canLogIn(): boolean {
    return false;
  }

  login(callback: (success: boolean, result: LoginResult) => void): void {
    callback(true, { isSuccess: true });
  }

  serverLoginRequest(): NetworkRequest {
    return NetworkManager.session.POST(EnMid.MID_NC_VISITOR_LOGIN);
  }

  autoLoginRequest(): NetworkRequest {
    return NetworkManager.session.POST(EnMid.MID_NC_AUTO_LOGIN);
  }

  socketLoginParameters(): JoinRecord {
    return { type: ELoginType.TYPE_GUEST };
  }

  socketAutoLoginParameters(): JoinRecord {
    return { type: ELoginType.TYPE_TOKEN };
  }

  appId(): string {
    return '';
  }

  /**
   * `LoginSDKManager` calls neither this nor `init` on this agent, because the class does not
   * extend `SDKAgent`.
   */
  setUserId(_uid: string): void {}
}
