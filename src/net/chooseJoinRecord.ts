import { PromiseError } from '#framework/async/PromiseError';
import { StartRefusal } from '#framework/boot/StartRefusal';
import { UserType } from '#framework/constants/GameEnum';
import { ports } from '#framework/host/ports';
import { ELoginType } from '#platform/login/ELoginType';
import { type ILoginSDKAgent, type LoginResult, PlatformLoginFailResult } from '#platform/login/ILoginSDKAgent';
import { LoginChannel } from '#platform/login/LoginSDKInfo';
import { UnfinishedLogin } from '#platform/login/UnfinishedLogin';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';
import { showRefusal } from './JoinRefusal';
import { type JoinRecord, services } from './ports';
import { ServerConfigManager } from './ServerConfigManager';
import { ExceptionCode } from './SocketDefines';

interface StoredPlayer {
  readonly isLogined: boolean;
  readonly userType: UserType;
}

/**
 * True if the store must say at each start who plays, because another player may have used the phone since the last
 * start.
 */
export function mustNamePlayer(): boolean {
  const { Login } = SDKManager;
  if (ports.runtime.isNative) return !Login.agents.has(LoginChannel.Default);
  return PlatformManager.instance.platform?.enableAutoLogin() === false && Login.anyAgent()?.canLogIn?.() !== false;
}

/**
 * Chooses how the player logs in, such as with the stored token, through the platform, or with a button on the start
 * screen.
 */
export async function chooseJoinRecord(player: StoredPlayer): Promise<JoinRecord> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw PromiseError.errorWith('No login agent.');
  if (ports.runtime.isNative) {
    if (!mustAskPlayer(player)) return agent.socketAutoLoginParameters();
    await checkReview();
    return askPlayerForLogin(player);
  }
  const { platform } = PlatformManager.instance;
  if (player.isLogined && platform?.enableAutoLogin()) return agent.socketAutoLoginParameters();
  if (agent.canLogIn?.() === false) return { type: player.isLogined ? ELoginType.TYPE_TOKEN : ELoginType.TYPE_GUEST };
  const { success, result } = await loginWith(agent);
  if (success) return agent.socketLoginParameters(result);
  if (platform?.enableLoginRetryBtn() && result.error === PlatformLoginFailResult.RETRY)
    return askPlayerForLogin(player);
  const { error } = result;
  if (agent.isSilent) throw PromiseError.from(error);
  throw new StartRefusal('UI_start_no_login', error, error instanceof UnfinishedLogin ? error.completed : undefined);
}

/** Returns the user type after a login. Only guest and WeChat logins change it. */
export function userTypeOf({ type }: JoinRecord, stored: UserType): UserType {
  if (type === ELoginType.TYPE_GUEST) return UserType.Guest;
  return type === ELoginType.TYPE_WECHAT_AUTH ? UserType.Wechat : stored;
}

const mustAskPlayer = ({ isLogined, userType }: StoredPlayer): boolean =>
  !isLogined ||
  (userType !== UserType.Wechat && mustNamePlayer()) ||
  ServerConfigManager.configData?.enableIosReview === true;

/**
 * Makes sure that the game knows whether this build is being reviewed, because this decides which login buttons appear.
 * Without an answer, the login fails and the player can try again.
 */
async function checkReview(): Promise<void> {
  try {
    await ServerConfigManager.fetchServerConfig();
  } catch (error) {
    const { code, message } = PromiseError.from(error);
    throw showRefusal({ code, message }) ?? { code: ExceptionCode.CONNECT_FAILURE, error };
  }
}

/**
 * True if a channel, such as WeChat, can tell the server who the player is. The server then finds the account without the
 * stored token.
 */
export async function canChannelNamePlayer({ userType }: StoredPlayer): Promise<boolean> {
  const { Login } = SDKManager;
  if (!Login.agents.has(LoginChannel.Default)) return Login.anyAgent()?.canLogIn?.() !== false;
  if (userType !== UserType.Wechat || !Login.getAgent(LoginChannel.Wechat)?.hasWechat?.()) return false;
  await checkReview();
  return PlatformManager.instance.platform?.enableWechatLogin() === true;
}

function askPlayerForLogin(player: StoredPlayer): Promise<JoinRecord> {
  if (!services.startScene)
    throw PromiseError.errorWith('The player must choose a login, but services.startScene is not set.');
  return services.startScene.showLoginButtons(player);
}

const loginWith = (agent: ILoginSDKAgent): Promise<{ success: boolean; result: LoginResult }> =>
  new Promise((resolve) => agent.login((success, result) => resolve({ success, result })));
