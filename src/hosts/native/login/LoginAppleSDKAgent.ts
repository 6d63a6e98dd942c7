import { registerClass } from '#framework/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import type { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import { EnMid } from '#schema/pb';
import { askApp, callApp, hearApp, numberOf } from '../app';
import { Waiting } from '../Waiting';

const apple = (method: string) => ({ iOS: ['AppleLogin', method] }) as const;

/** Apple confirms who holds the phone; for the game server that player is a guest. */
@registerClass('LoginAppleSDKAgent')
export class LoginAppleSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_GUEST;
  private readonly waiting = new Waiting(false);

  isAvailable(): boolean {
    return callApp(apple('isAvailable')) === true;
  }

  serverLoginRequest(): NetworkRequest {
    return NetworkManager.session.POST(EnMid.MID_NC_VISITOR_LOGIN);
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    hearApp('APPLE_LOGIN_RESULT', (text) => this.waiting.answer(numberOf(text) > 0));
  }

  protected async enter(): Promise<LoginResult> {
    return { isSuccess: await this.waiting.ask(() => askApp(apple('login'))) };
  }

  protected loginCredentials(): undefined {}
}
