/*
 * Logs in through `MqawNative`, keeps the account for the game server's request and passes reports
 * about the player's role on to the store. `onInit` registers the listeners that bring the answers
 * of the app, so it has to run before `enter`. The app id comes from the channel settings and
 * serves as the app key, too.
 */
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { channelSettings } from '#platform/channelSettings';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult, RoleReport } from '#platform/login/ILoginSDKAgent';
import type { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import { make } from '#schema/codec';
import { EnMid, NcMQASdkAuthLoginSchema } from '#schema/pb';
import { type MqawLogin, MqawNative } from '../bridges/MqawNative';

@registerClass('LoginMqawSDKAgent')
export class LoginMqawSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_M_Q_A_SDK_AUTH;
  protected readonly proof = 'userId';
  private player: MqawLogin = { isSuccess: false };

  override appId(): string {
    return channelSettings.appId;
  }

  appKey(): string {
    return this.appId();
  }

  logout(): void {}

  needSetRoleInfoWhenLevelUp(): boolean {
    return true;
  }

  /**
   * `MqawNative` keeps this role and sends it along with later payments, so an outdated report
   * would show up there as well. The level becomes text: 12 is sent as "12".
   */
  setGameRoleInfo(_isNew: boolean, { roleID, nickName, level, key }: RoleReport): void {
    MqawNative.setGameRoleInfo({ roleID, nickName, level: String(level), key });
  }

  serverLoginRequest(): NetworkRequest {
    const message = make(NcMQASdkAuthLoginSchema, this.loginCredentials());
    return NetworkManager.session.POST(EnMid.MID_NC_M_Q_A_SDK_AUTH_LOGIN, message);
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    MqawNative.onInit();
  }

  protected async enter(): Promise<LoginResult> {
    const player = await MqawNative.login();
    // A failed login does not overwrite the account of an earlier one.
    if (player.isSuccess) this.player = player;
    return player;
  }

  protected loginCredentials() {
    // Outside Android the login succeeds without an id or token, and the defaults turn both into
    // empty strings.
    const { userId = '', token = '' } = this.player;
    return { userId, token, channelId: MqawNative.getChannelID() };
  }
}
