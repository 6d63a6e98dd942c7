import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import type { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import { make } from '#schema/codec';
import { EnMid, NcWxAuthLoginSchema } from '#schema/pb';
import { callApp, isIOS, onAppEvent, recordOf, textOf, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';

const wechat = (method: string) => ({ iOS: ['WXLogin', method], Android: ['sdk/WxSDKManager', method] }) as const;

/** Logs in through the WeChat app on the phone. */
@registerClass('LoginWechatSDKAgent')
export class LoginWechatSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_WECHAT_AUTH;
  protected readonly proof = 'authCode';
  private readonly pendingLogin = new PendingAnswer<LoginResult>({ isSuccess: false });
  private isRegistered = false;

  /** True if WeChat is installed and the build has an app id for it. Call it before `login`. */
  hasWechat(): boolean {
    if (!this.appId()) return false;
    this.register();
    return callApp(wechat('isWechatInstalled')) === true;
  }

  canLogIn(): boolean {
    return this.hasWechat();
  }

  serverLoginRequest(result: LoginResult): NetworkRequest {
    return NetworkManager.session.POST(
      EnMid.MID_NC_WX_AUTH_LOGIN,
      make(NcWxAuthLoginSchema, this.loginCredentials(result)),
    );
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    onAppEvent('WECHAT_LOGIN_RESULT', (text) => {
      const { result, code } = recordOf(text) ?? {};
      this.pendingLogin.answer(result === 0 ? { isSuccess: true, code: textOf(code) } : { isSuccess: false });
    });
  }

  /**
   * Registers the game at WeChat. Not done at the start of the game, because the player must accept the privacy policy
   * first.
   */
  private register(): void {
    if (this.isRegistered) return;
    this.isRegistered = true;
    if (isIOS()) callApp(wechat('initWX:link:'), this.appId(), this.parameter?.serverUrl ?? '');
    else callApp(wechat('initWX'), this.appId());
  }

  protected enter(): Promise<LoginResult> {
    return this.pendingLogin.request(() => tryCallApp(wechat('startAuthRequest')));
  }

  protected loginCredentials({ code }: LoginResult): Record<string, string> {
    return { authCode: code ?? '', appid: this.appId() };
  }
}
