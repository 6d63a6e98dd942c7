/*
 * Gets the player's token, nickname and avatar from the publisher's library and passes these three
 * values on in two shapes: a message that is posted to the game server and a plain record of
 * credentials. `enter` produces the `LoginResult` from which the other two methods take the
 * values.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { make } from '#schema/codec';
import { EnMid, NcTyAuthLoginSchema } from '#schema/pb';
import { limitSilentLogin } from '../login/loginTimeouts';
import { publishing } from './Publisher';

/** Logs in on Douyin with the player's account at the publisher. */
@registerClass('LoginTOOYUESDKAgent')
export class LoginTOOYUESDKAgent extends ChannelLoginSDKAgent {
  readonly isSilent = true;
  protected readonly type = ELoginType.TYPE_TY_AUTH;
  protected readonly proof = 'userToken';

  canLogIn(): boolean {
    // Looked up at each call, because `publishing.sdk` can be replaced after this module has
    // loaded.
    return publishing.sdk.login !== undefined;
  }

  serverLoginRequest({ userToken, nickName, avatarUrl }: LoginResult): NetworkRequest {
    const message = make(NcTyAuthLoginSchema, { userToken, nickName, avatarUrl });
    return NetworkManager.session.POST(EnMid.MID_NC_TY_AUTH_LOGIN, message);
  }

  protected async enter(): Promise<LoginResult> {
    const answer = publishing.sdk.login?.({ autoRefresh: true });
    // Without a `login` call or an answer, the empty object leaves all three values undefined.
    const { userToken, nickName, avatarUrl } = (answer && (await limitSilentLogin(answer))) ?? {};
    return { isSuccess: true, userToken, nickName, avatarUrl };
  }

  protected loginCredentials({ userToken, nickName, avatarUrl }: LoginResult): Record<string, unknown> {
    return { userToken, nickname: nickName, avatarUrl };
  }
}
