/*
 * Logs in at the DN store, keeps the account and builds the game server's request from it. `enter`
 * has to succeed before `serverLoginRequest`, because until then `player` has only empty fields.
 * The login type is not kept but read from the store for each request.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import { make } from '#schema/codec';
import { EnMid, NcEnergyAuthLoginSchema } from '#schema/pb';
import { DnLoginCallModel, DnNative } from '../bridges/DnNative';

@registerClass('LoginDnSDKAgent')
export class LoginDnSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_ENERGY_AUTH;
  protected readonly proof = 'channelUid';
  private player = new DnLoginCallModel();

  appKey(): string {
    return this.parameter?.appKey || this.appId();
  }

  logout(): void {
    DnNative.loginOut();
  }

  serverLoginRequest(): NetworkRequest {
    const message = make(NcEnergyAuthLoginSchema, this.loginCredentials());
    return NetworkManager.session.POST(EnMid.MID_NC_ENERGY_AUTH_LOGIN, message);
  }

  protected async enter(): Promise<LoginResult> {
    const { isSuccess, data } = await DnNative.login();
    // Leaves before `player` is replaced, so a failed attempt keeps the account of an earlier
    // login.
    if (!isSuccess || !data) return { isSuccess: false };
    this.player = data;
    return { isSuccess: true, nickName: data.nickname };
  }

  protected loginCredentials() {
    const { playerid, openid, token, nickname } = this.player;
    // `playerid` comes first, and `openid` is used only when it is empty. The login type is sent
    // as text, for example "10" for `TYPE_Huawei`.
    return { channelUid: playerid || openid, loginType: String(DnNative.getLoginType()), token, nickName: nickname };
  }
}
