/*
 * Opens the app's Apple login and then enters the game server with a visitor request. `enter`
 * waits on `pendingLogin`, which is answered by the listener from `onInit`, so that method has to
 * run first. The app reports only success or failure, and no Apple account data is kept or sent on
 * from here.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import type { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import { EnMid } from '#schema/pb';
import { callApp, numberOf, onAppEvent, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';

const apple = (method: string) => ({ iOS: ['AppleLogin', method] }) as const;

/** Logs in with Apple. For the game server, such a player is a guest. */
@registerClass('LoginAppleSDKAgent')
export class LoginAppleSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_GUEST;
  protected readonly proof = '';
  private readonly pendingLogin = new PendingAnswer(false);

  isAvailable(): boolean {
    return callApp(apple('isAvailable')) === true;
  }

  serverLoginRequest(): NetworkRequest {
    return NetworkManager.session.POST(EnMid.MID_NC_VISITOR_LOGIN);
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    // A number above 0 is a success, so "1" logs the player in and "0" does not.
    onAppEvent('APPLE_LOGIN_RESULT', (text) => this.pendingLogin.answer(numberOf(text) > 0));
  }

  protected async enter(): Promise<LoginResult> {
    return { isSuccess: await this.pendingLogin.request(() => tryCallApp(apple('login'))) };
  }

  /**
   * There is nothing to hand over, which is why `serverLoginRequest` posts its request without a
   * message.
   */
  protected loginCredentials(): undefined {}
}
