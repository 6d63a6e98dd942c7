/*
 * Turns two separate callbacks of the QuickGame bridge into one login result. `onInit` passes the
 * game's parameters to the bridge and installs both callbacks, `enter` clears what they stored and
 * starts a login, and `completeLogin` answers the pending promise once account and permission
 * agree. The request to the game server takes its credentials from the stored account, so it must
 * be built after a finished login.
 */
import { StartRefusal } from '#framework/boot/StartRefusal';
import { registerClass } from '#framework/classes/registry';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult, RoleReport } from '#platform/login/ILoginSDKAgent';
import type { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import { make } from '#schema/codec';
import { EnMid, NcQuickAuthLoginSchema } from '#schema/pb';
import { LoginCallModel, QuickGameNative } from '../bridges/QuickGameNative';
import { PendingAnswer } from '../PendingAnswer';

/** Logs in at the store, which reports the account and whether the player may play, in any order. */
@registerClass('LoginQuickGameSDKAgent')
export class LoginQuickGameSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_QUICK_AUTH;
  protected readonly proof = 'channelUid';
  private readonly pendingLogin = new PendingAnswer<LoginResult>({ isSuccess: false });
  private player = new LoginCallModel();
  private mayPlay = false;

  /** Secret key of the game at the store. */
  appKey(): string {
    return this.parameter?.appKey ?? '';
  }

  logout(): void {
    QuickGameNative.quickGame.logOut();
  }

  setGameRoleInfo(_isNew: boolean, role: RoleReport): void {
    QuickGameNative.setGameRoleInfo(role);
  }

  serverLoginRequest(): NetworkRequest {
    // Only the spelling of one key changes: the credentials say `nickname`, the message field is
    // `nickName`. The other fields pass through as they are.
    const { nickname: nickName, ...proof } = this.loginCredentials();
    const message = make(NcQuickAuthLoginSchema, { ...proof, nickName });
    return NetworkManager.session.POST(EnMid.MID_NC_QUICK_AUTH_LOGIN, message);
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    const { quickGame } = QuickGameNative;
    quickGame.setNativeParameter(parameter.appId, parameter.appKey);
    quickGame.loginFinish = (player) => {
      this.player = player;
      if (player.success) this.completeLogin();
      else this.pendingLogin.answer({ isSuccess: false });
    };
    quickGame.realnameCall = ({ resumeGame }) => {
      this.mayPlay = resumeGame;
      // A refusal ends the login at once, even if the account has not arrived yet. A permission
      // alone does not, because `completeLogin` also checks the account.
      if (resumeGame) {
        this.completeLogin();
        return;
      }
      this.sdkCallMsg?.('实名认证失败');
      const error = new StartRefusal('UI_start_not_allowed', 'The store does not let the player play now.');
      this.pendingLogin.answer({ isSuccess: false, error });
    };
  }

  protected enter(): Promise<LoginResult> {
    // Forgets the answers to earlier logins, which may be about another player.
    this.player = new LoginCallModel();
    this.mayPlay = false;
    return this.pendingLogin.request(() => QuickGameNative.quickGame.onLogin());
  }

  private completeLogin(): void {
    // Both callbacks end here, so their order does not matter. If the permission comes first, this
    // does nothing, and the account that follows gives the answer.
    if (this.player.success && this.mayPlay) this.pendingLogin.answer({ isSuccess: true });
  }

  protected loginCredentials() {
    const { channelCode, userId, token, name } = this.player;
    return { channelId: channelCode, channelUid: userId, token, nickname: name };
  }
}
