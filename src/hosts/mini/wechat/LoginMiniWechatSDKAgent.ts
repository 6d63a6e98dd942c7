/*
 * Builds the WeChat login request from the credentials of the shared code login plus the launch
 * options kept in storage. `onInit` reads these options once into `launch`, and
 * `serverLoginRequest` later merges them in through `loginCredentials`. So `onInit` has to run
 * first, or the request carries no launch data.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import type { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import { make } from '#schema/codec';
import { EnMid, NcWxAuthLoginSchema } from '#schema/pb';
import { CodeLoginSDKAgent } from '../login/CodeLoginSDKAgent';
import { runtime } from '../runtime';

interface StoredLaunch {
  readonly query?: object;
  readonly referrerInfo?: object;
}

/**
 * Logs in on WeChat. Also sends the stored launch options to the server: the parameters of the link, and the app that
 * opened the game.
 */
@registerClass('LoginMiniWechatSDKAgent')
export class LoginMiniWechatSDKAgent extends CodeLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_WECHAT_AUTH;
  private launch: StoredLaunch = {};

  serverLoginRequest(result: LoginResult): NetworkRequest {
    return NetworkManager.session.POST(
      EnMid.MID_NC_WX_AUTH_LOGIN,
      make(NcWxAuthLoginSchema, this.loginCredentials(result)),
    );
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    try {
      const text = runtime.game.getStorageSync?.('__qxgame_LaunchOptions');
      // Without a stored text, `launch` stays an empty object and the login works without extra
      // fields.
      if (!text) return;
      const launch: unknown = JSON.parse(String(text));
      // `typeof null` is also 'object', so the second check keeps a stored `null` from replacing
      // the empty object, which `loginCredentials` destructures.
      if (typeof launch === 'object' && launch) this.launch = launch;
      Logger.info('LoginWechatSDKAgent getStorageLaunchOptionsSync', this.launch);
    } catch (error) {
      Logger.warn('The launch options could not be read.', error);
    }
  }

  protected override loginCredentials(result: LoginResult): Record<string, string> {
    const { query, referrerInfo } = this.launch;
    return { ...super.loginCredentials(result), ...filled('query', query), ...filled('referrer', referrerInfo) };
  }
}

/**
 * Leaves the field out if there is nothing to send. For example, `filled('query', { a: 1 })` gives
 * `{ query: '{"a":1}' }`, while undefined or `{}` gives `{}`.
 */
function filled(name: string, record: object | undefined): Record<string, string> {
  const text = JSON.stringify(record ?? {});
  return text === '{}' ? {} : { [name]: text };
}
