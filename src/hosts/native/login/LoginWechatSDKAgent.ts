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

  /** True if WeChat is installed and the build has an app id for it. */
  hasWechat(): boolean {
    return this.appId() !== '' && callApp(wechat('isWechatInstalled')) === true;
  }

  serverLoginRequest(result: LoginResult): NetworkRequest {
    return NetworkManager.session.POST(
      EnMid.MID_NC_WX_AUTH_LOGIN,
      make(NcWxAuthLoginSchema, this.loginCredentials(result)),
    );
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    const { appId, serverUrl } = parameter;
    if (!appId) return;
    if (isIOS()) callApp(wechat('initWX:link:'), appId, serverUrl);
    else callApp(wechat('initWX'), appId);
    onAppEvent('WECHAT_LOGIN_RESULT', (text) => {
      const { result, code } = recordOf(text) ?? {};
      this.pendingLogin.answer(result === 0 ? { isSuccess: true, code: textOf(code) } : { isSuccess: false });
    });
  }

  protected enter(): Promise<LoginResult> {
    return this.pendingLogin.request(() => tryCallApp(wechat('startAuthRequest')));
  }

  protected loginCredentials({ code }: LoginResult): Record<string, string> {
    return { authCode: code ?? '', appid: this.appId() };
  }
}
