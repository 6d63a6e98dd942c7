import { PromiseError } from '#framework/async/PromiseError';
import { StartRefusal } from '#framework/boot/StartRefusal';
import { UserType } from '#framework/constants/GameEnum';
import { ports } from '#framework/host/ports';
import { ELoginType } from '#platform/login/ELoginType';
import { type ILoginSDKAgent, type LoginResult, PlatformLoginFailResult } from '#platform/login/ILoginSDKAgent';
import { UnfinishedLogin } from '#platform/login/UnfinishedLogin';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';
import { showRefusal } from './JoinRefusal';
import { type JoinRecord, services } from './ports';
import { ServerConfigManager } from './ServerConfigManager';
import { ExceptionCode } from './SocketDefines';

export interface StoredPlayer {
  /** True if the device has the player's account. */
  readonly isLogined: boolean;
  readonly userType: UserType;
}

/**
 * Chooses how the player logs in, such as with the stored token, through the platform, or with a button on the start
 * screen.
 */
export async function chooseJoinRecord(player: StoredPlayer): Promise<JoinRecord> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw PromiseError.errorWith('No login agent.');
  const { isNative } = ports.runtime;
  const isInReview = isNative && ServerConfigManager.configData?.enableIosReview === true;
  // While Apple reviews the app, the login buttons appear at each start.
  if (player.isLogined && !isInReview && !mustAskWhoPlays(player)) return { type: ELoginType.TYPE_TOKEN };
  if (isNative) {
    await checkReview();
    return askPlayerForLogin(player);
  }
  if (allowsOnlyGuests()) return { type: ELoginType.TYPE_GUEST };
  const { success, result } = await loginWith(agent);
  if (success) return agent.socketLoginParameters(result);
  if (PlatformManager.instance.platform?.enableLoginRetryBtn() && result.error === PlatformLoginFailResult.RETRY)
    return askPlayerForLogin(player);
  const { error } = result;
  if (agent.isSilent) throw PromiseError.from(error);
  throw new StartRefusal('UI_start_no_login', error, error instanceof UnfinishedLogin ? error.completed : undefined);
}

/**
 * True if the store must say at each start who plays, because another player may have used the phone since the last
 * start.
 */
export function mustAskWhoPlays(player: StoredPlayer): boolean {
  const { platform, isNative } = ports.runtime;
  const asksStore = isNative ? platform === 'ANDROID' : !PlatformManager.instance.platform?.enableAutoLogin();
  return asksStore && canChannelLogIn(player);
}

/**
 * True if a store or another app, such as WeChat, can say who the player is. Guests are known only by their token, also if
 * the runtime has learned to log in since then.
 */
const canChannelLogIn = ({ userType }: StoredPlayer): boolean =>
  userType !== UserType.Guest && SDKManager.Login.anyAgent()?.canLogIn?.() !== false;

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

function askPlayerForLogin(player: StoredPlayer): Promise<JoinRecord> {
  if (!services.startScene)
    throw PromiseError.errorWith('The player must choose a login, but services.startScene is not set.');
  return services.startScene.showLoginButtons(player);
}

/** True if all players of this runtime are guests, because it cannot log in. */
export const allowsOnlyGuests = (): boolean =>
  !ports.runtime.isNative && SDKManager.Login.anyAgent()?.canLogIn?.() === false;

const loginWith = (agent: ILoginSDKAgent): Promise<{ success: boolean; result: LoginResult }> =>
  new Promise((resolve) => agent.login((success, result) => resolve({ success, result })));

/** True if the server can find the account without the stored token, because a store or another app names the player. */
export async function canChannelFindAccount(player: StoredPlayer): Promise<boolean> {
  if (!canChannelLogIn(player)) return false;
  // WeChat is off while Apple reviews the app.
  if (ports.runtime.isNative) await checkReview();
  return PlatformManager.instance.platform?.enableWechatLogin() === true;
}

/** Returns the user type after a login. Only guest and WeChat logins change it. */
export function userTypeOf({ type }: JoinRecord, stored: UserType): UserType {
  if (type === ELoginType.TYPE_GUEST) return UserType.Guest;
  return type === ELoginType.TYPE_WECHAT_AUTH ? UserType.Wechat : stored;
}
