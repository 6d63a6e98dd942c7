import type { Node } from '#engine/Node';
import { StartRefusal } from '#framework/boot/StartRefusal';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';
import { TipsManager } from '#framework/views/TipsManager';
import type { QXButton } from '#framework/widgets/QXButton';
import type { JoinRecord } from '#net/ports';
import { TipsType } from '#platform/front/TipsType';
import type { ILoginSDKAgent, LoginResult } from '#platform/login/ILoginSDKAgent';
import { LoginChannel } from '#platform/login/LoginSDKInfo';
import { PlatformManager } from '#platform/PlatformManager';
import { AGREED_KEY } from '#platform/privacyConsent';
import { SDKManager } from '#platform/SDKManager';

export interface SavedPlayer {
  readonly isLogined: boolean;
}

export interface LoginButtonNodes {
  readonly container: Node | undefined;
  readonly quick: QXButton | undefined;
  readonly guest: QXButton | undefined;
  readonly wechat: QXButton | undefined;
  readonly apple: QXButton | undefined;
  /** True if the box for the privacy policy is visible and not ticked. */
  readonly mustAgree: () => boolean;
}

const EMPTY_RESULT: LoginResult = { isSuccess: true };

/** An agent that may need another app or service on the phone. */
interface AppLoginAgent extends ILoginSDKAgent {
  isAvailable?(): boolean;
  /** True if the WeChat app is installed. */
  hasWechat?(): boolean;
  /** Resolves when the service has started or has failed to start, or after a timeout. */
  whenReady?(): Promise<void>;
}

/** Shows the login buttons for this runtime. Resolves with the data for the login at the game server. */
export function offerLogin(nodes: LoginButtonNodes, player: SavedPlayer): Promise<JoinRecord> {
  const { platform } = PlatformManager.instance;
  const { Login } = SDKManager;
  for (const button of [nodes.quick, nodes.guest, nodes.wechat, nodes.apple]) if (button) button.node.active = false;
  return new Promise((resolve, reject) => {
    const show = (button: QXButton | undefined, act: () => void) => {
      if (!button) return;
      button.node.active = true;
      button.onTouchEnd = () => {
        if (nodes.mustAgree()) {
          askToAgree();
          return;
        }
        PrefUtils.setBool(AGREED_KEY, true);
        SDKManager.startTracking();
        act();
      };
    };
    let attempts = 0;
    const loginWith = (
      agent: AppLoginAgent | undefined,
      errorText: string,
      createLoginData: (result: LoginResult) => JoinRecord,
    ) => {
      if (!agent) {
        reject(new Error(errorText));
        return;
      }
      const attempt = ++attempts;
      agent.login((success, result) => {
        if (success) resolve(createLoginData(result));
        else if (attempt === attempts) {
          TipsManager.instance?.show(result.error instanceof StartRefusal ? result.error.text : '请登录后进入游戏');
        }
      });
    };
    // A guest login would replace the stored account by an empty one.
    const guestLoginData = (agent: ILoginSDKAgent): JoinRecord =>
      player.isLogined ? agent.socketAutoLoginParameters() : agent.socketLoginParameters(EMPTY_RESULT);

    if (ports.runtime.platform === 'ANDROID' || platform?.enableLoginRetryBtn()) {
      const agent: AppLoginAgent | undefined = Login.anyAgent();
      const offerQuickLogin = () =>
        show(nodes.quick, () =>
          loginWith(agent, 'No login agent.', (result) => agent?.socketLoginParameters(result) ?? {}),
        );
      if (agent?.whenReady) void agent.whenReady().then(offerQuickLogin);
      else offerQuickLogin();
      return;
    }
    const offerGuest = () =>
      show(nodes.guest, () => {
        const agent = Login.getAgent(LoginChannel.Default);
        if (agent) resolve(guestLoginData(agent));
        else reject(new Error('No default login agent.'));
      });
    if (platform?.enableGuestLogin()) offerGuest();
    const apple: AppLoginAgent | undefined = Login.getAgent(LoginChannel.Apple);
    if (platform?.enableAppleLogin() && apple?.isAvailable?.()) {
      show(nodes.apple, () => loginWith(apple, 'No apple login agent.', () => guestLoginData(apple)));
    }
    const wechat: AppLoginAgent | undefined = Login.getAgent(LoginChannel.Wechat);
    if (platform?.enableWechatLogin() && wechat?.hasWechat?.()) {
      show(nodes.wechat, () => {
        if (!wechat.hasWechat?.()) {
          reject(Object.assign(new Error('No wechat agent'), { name: 'WECHAT_APP_NOT_INSTALLED' }));
          return;
        }
        loginWith(wechat, 'No wechat login agent.', ({ code }) =>
          wechat.socketLoginParameters({ isSuccess: true, ...(code && { code }) }),
        );
      });
    }
    // Offers the guest login if there is no other button, for example on a phone without WeChat.
    if (![nodes.guest, nodes.apple, nodes.wechat].some((button) => button?.node.active)) offerGuest();
  });
}

function askToAgree(): void {
  Entry.getController('LoginTipsViewController')?.showView(TipsType.Privacy);
}
