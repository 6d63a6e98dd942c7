import { UserModelOptions } from '#data/models/UserModelOptions';
import { UserDataModel } from '#data/UserDataModel';
import { Context } from '#framework/async/Context';
import { PromiseError } from '#framework/async/PromiseError';
import { Task } from '#framework/async/Task';
import { registerClass } from '#framework/classes/registry';
import { UserType } from '#framework/constants/GameEnum';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import type { AnalyticsIdentity } from '#platform/analytics/AnalyticsSDKAgent';
import { PlatformManager } from '#platform/PlatformManager';
import { device } from '#platform/page';
import { SDKManager } from '#platform/SDKManager';
import { EnErrorCode } from '#schema/apiMsg';
import { isSessionLost } from './ColyseusSession';
import {
  allowsOnlyGuests,
  canChannelNamePlayer,
  chooseJoinRecord,
  mustNamePlayer,
  userTypeOf,
} from './chooseJoinRecord';
import { askForNewGame, askToRetry } from './connectionTips';
import { isAccountUnknown, showRefusal } from './JoinRefusal';
import { LoginContextKey } from './LoginContextKey';
import { NetworkManager } from './NetworkManager';
import { type JoinRecord, type MatchmakingError, services } from './ports';
import { parseRejoinRecord } from './RejoinRecord';
import { readRoomState } from './readRoomState';
import { ServerConfigManager } from './ServerConfigManager';
import type { AccountRecord, SingleRoomState } from './SingleRoomState';
import { Socket } from './Socket';
import { ExceptionCode, toSocketError } from './SocketDefines';
import { SocketManager } from './SocketManager';
import { storedAccount } from './StoredAccount';
import { waitRealSeconds } from './waitRealSeconds';

/** Login errors after which the player is asked to try again. */
const RETRYABLE_CODES: readonly number[] = [
  ExceptionCode.CONNECT_FAILURE,
  ExceptionCode.RECONNECT_FAILURE,
  ExceptionCode.CONNECT_TIMEOUT,
  ExceptionCode.REQUEST_TIMEOUT,
  ExceptionCode.SOCKET_CLOSED,
];

/** After this many refusals that the login tries to overcome by itself, the player is asked to try again. */
const MAX_REFUSALS = 3;

/**
 * Logs the player in, then fetches the server save.
 *
 * It reconnects to the last session if there is one, except at the start of the game on runtimes that must say who
 * plays. Else it starts a new session, for example with the stored token.
 * If the connection fails, it asks the player to try again.
 */
@registerClass('SocketLoginTask')
export class SocketLoginTask extends Task {
  static readonly UserStateKey = LoginContextKey.UserState;
  static readonly VersionConfigKey = LoginContextKey.VersionConfig;
  static readonly IsNewUserIdKey = LoginContextKey.IsNewUserId;
  static readonly LoginKey = LoginContextKey.Login;
  static readonly UserTypeKey = LoginContextKey.UserType;
  static readonly UseRechargeAmountKey = LoginContextKey.UseRechargeAmount;
  static readonly UserWatchStoryKey = LoginContextKey.UserWatchStory;
  /** The local save. Contains only the parts that `UserModelOptions.Player` selects. */
  static userData: UserDataModel | undefined;
  /** True if the account was created since the start of the game. */
  static isNew = false;
  /** True until the first login since the start of the game. */
  private static isFirstLogin = true;
  private refusals = 0;
  /** Id of the account that the player has given up for a new game. */
  private givenUpId = '';
  /** User type after the last attempt to start a session. Undefined if this task has only continued one. */
  private joinedType: UserType | undefined;

  constructor() {
    super();
    SocketLoginTask.userData = loadPlayer();
  }

  protected onExecute(): void {
    this.putAccountIntoSettings();
    void this.doLogin();
  }

  private get player(): UserDataModel['playerData'] {
    SocketLoginTask.userData ??= loadPlayer();
    return SocketLoginTask.userData.playerData;
  }

  private async doLogin(): Promise<void> {
    Socket.isLoggingIn = true;
    try {
      await this.login();
      this.announceIdentity(this.context?.retrieveDataFromEnvironment<AccountRecord>(LoginContextKey.Login));
      this.end(true);
    } catch (error) {
      Logger.error('[SocketLoginTask] login error:', error);
      if (!RETRYABLE_CODES.includes(toSocketError(error, ExceptionCode.NONE).code)) this.end(false, error);
      else if (!Socket.isOver) this.offerRetry();
    }
  }

  private end(success: boolean, error?: unknown): void {
    Socket.isLoggingIn = false;
    this.onExecuteComplete(success, error);
  }

  private offerRetry(): void {
    Socket.session?.rejectWaitingRequests();
    askToRetry(this.player.userId, '游戏登录失败，请重试', () => void this.doLogin());
  }

  private async login(): Promise<void> {
    this.context ??= new Context();
    const { context } = this;
    context.clear();
    const runExclusively = this.player.isLogined ? undefined : device.page?.runExclusively;
    await (runExclusively ? runExclusively(() => this.enterAsNewcomer(context)) : this.enter(context));
    // Asked again if the start of the game got no answer, because the store stays closed without one. Not awaited, because
    // the request is not sent while the game is in the background.
    void ServerConfigManager.requestServerConfig();
    NetworkManager.session.socketProxy = true;
    await this.fetchSave();
    const watched = services.save?.latestUserData?.data?.playerData?.watchedStory || this.player.watchedStory;
    context.putDataIntoEnvironment(LoginContextKey.UserWatchStory, Boolean(watched), true);
  }

  /**
   * Logs in a player without an account. If another browser tab has created an account in the meantime, uses that
   * account.
   */
  private enterAsNewcomer(context: Context): Promise<void> {
    if (storedAccount.read()?.uid !== this.givenUpId) takeStoredAccount(this.player);
    this.putAccountIntoSettings();
    return this.enter(context);
  }

  /** Connects, then stores the account on this device. */
  private async enter(context: Context): Promise<void> {
    device.page?.takeOverSession?.(Socket.handleOtherPage);
    const state = await this.connect();
    this.refusals = 0;
    const { uid } = state.player?.userInfo ?? {};
    const { isLogined, userId } = this.player;
    if (uid && isLogined && uid !== userId) {
      // On some runtimes, another player may use the phone. On all others, the server does not know the stored account.
      if (mustNamePlayer(this.player)) SocketLoginTask.userData?.setAside();
      else if (!(await this.giveUpAccount())) {
        SocketManager.shutdown();
        Socket.session?.clearReconnectRoomInfo();
        return this.enter(context);
      }
    }
    // If the first start was closed before it knew the account, this start has only continued the session.
    const isFirstGuest = !isLogined && allowsOnlyGuests();
    const userType = this.joinedType ?? (isFirstGuest ? UserType.Guest : this.player.userType);
    this.player.userType = userType;
    context.putDataIntoEnvironment(LoginContextKey.UserType, userType);
    if (services.save) services.save.userType = userType;
    context.putDataIntoEnvironment(LoginContextKey.UserState, state, true);
    if (readRoomState(state, context, this.player)) SocketLoginTask.isNew = true;
  }

  private async fetchSave(): Promise<void> {
    try {
      await Socket.compareSaves();
    } catch (error) {
      // If the connection was lost, throws `CONNECT_FAILURE` instead, so that the player can try again.
      if (!Socket.session?.isConnected) throw { code: ExceptionCode.CONNECT_FAILURE, error };
      // After a reconnect, only this request shows that the game is too old or the server is closed.
      throw showRefusal({ code: PromiseError.from(error).code, message: this.player.userId }) ?? error;
    }
  }

  private connect(): Promise<SingleRoomState> {
    // The stored session may belong to an earlier player of this phone.
    if (SocketLoginTask.isFirstLogin && mustNamePlayer(this.player)) Socket.session?.clearReconnectRoomInfo();
    SocketLoginTask.isFirstLogin = false;
    return Socket.session?.shouldReconnect ? this.rejoin() : this.join();
  }

  private async rejoin(): Promise<SingleRoomState> {
    try {
      return await Socket.login({ reconnect: true });
    } catch (reason) {
      const refusal = refusalOf(reason, ExceptionCode.RECONNECT_FAILURE);
      Logger.error('[SocketLoginTask] reconnect failure:', refusal.code);
      if (isSessionLost(refusal)) return this.connect();
      const shownError = showRefusal(refusal);
      if (shownError || !isFromServer(refusal)) throw shownError ?? reason;
      // Possibly only the stored session is invalid. Tries again with a new one.
      Socket.session?.clearReconnectRoomInfo();
      return this.connect();
    }
  }

  /** Starts a new session. With `isUnknown`, the server does not know the stored account, so that it is not used. */
  private async join(isUnknown = false): Promise<SingleRoomState> {
    const { isLogined, userType } = this.player;
    const chosen = await chooseJoinRecord({ isLogined: isLogined && !isUnknown, userType });
    const record: JoinRecord = { data: {}, ...chosen };
    // Set before the login, because the server may tell the game to continue an open session instead.
    this.joinedType = userTypeOf(record, userType);
    try {
      return await Socket.login(record);
    } catch (reason) {
      const refusal = refusalOf(reason, ExceptionCode.CONNECT_FAILURE);
      Logger.error('[SocketLoginTask] connect failure:', refusal.code);
      return this.recover(refusal, reason);
    }
  }

  private async recover(refusal: MatchmakingError, reason: unknown): Promise<SingleRoomState> {
    const openSession = readOpenSession(refusal);
    if (!openSession && !isAccountUnknown(refusal)) throw showRefusal(refusal) ?? reason;
    this.refusals++;
    if (this.refusals >= MAX_REFUSALS) {
      this.refusals = 0;
      throw reason;
    }
    if (openSession) {
      Logger.info('The last session of this player is still open. The game continues it.');
      if (this.refusals > 1) await waitRealSeconds(1);
      Socket.session?.saveRoomInfo(openSession);
      return this.connect();
    }
    Logger.warn(`code: ${refusal.code}, 1s重新登录`);
    await waitRealSeconds(1);
    if (await canChannelNamePlayer(this.player)) return this.join(true);
    await this.giveUpAccount();
    return this.connect();
  }

  /**
   * Forgets the stored account and sets its save aside. If the player may have progress or purchases in it, asks first.
   * Returns false if the player wants to try again with this account. Ends a running game and throws, because the game
   * would upload its save to the next account.
   */
  private async giveUpAccount(): Promise<boolean> {
    if (services.save?.instance) {
      Socket.session?.clearReconnectRoomInfo();
      Socket.handleOtherPage();
      throw PromiseError.errorWith('The server does not know the account of the running game.');
    }
    const { isLogined, userId, level, userRechargeAmount, version } = this.player;
    // The version is 0 if the local save is missing or damaged.
    const mayHaveProgress = isLogined && (version === 0 || level > 1 || userRechargeAmount > 0);
    if (mayHaveProgress) {
      this.refusals = 0;
      if (!(await askForNewGame(userId))) return false;
    }
    this.givenUpId ||= userId;
    SocketLoginTask.userData?.setAside();
    return true;
  }

  private putAccountIntoSettings(): void {
    const { userId, userToken } = this.player;
    Socket.session?.config.setParameter('uid', userId || undefined).setParameter('token', userToken || undefined);
  }

  private announceIdentity(account: AccountRecord | null | undefined): void {
    if (!account) return;
    const { uid, openId, unionId, channelData } = account;
    let identity: AnalyticsIdentity = { openId, unionId };
    for (const [name, value] of Object.entries(parseChannelData(channelData))) {
      SDKManager.Analytics.userSetOnce(`first_${name}`, value);
      identity = { ...identity, channel: name };
    }
    services.startScene?.setUID(uid);
    SDKManager.setUserId(uid, identity);
  }
}

function loadPlayer(): UserDataModel {
  const save = new UserDataModel(UserModelOptions.Player);
  takeStoredAccount(save.playerData);
  return save;
}

/**
 * Uses the separately stored account if the save has none. If it is the same account, its token is the newer one, because
 * the game may have been closed between the login and the next save.
 */
function takeStoredAccount(player: UserDataModel['playerData']): void {
  const account = storedAccount.read();
  if (!player.isLogined) player.updatePlayerData(account);
  if (account?.uid !== player.userId) return;
  player.userToken = account.token;
  player.userType ||= account.userType;
}

/** Returns the `MatchmakingError` of a failed attempt. Rethrows other errors, such as a timeout. */
function refusalOf(reason: unknown, code: ExceptionCode): MatchmakingError {
  const failure = toSocketError(reason);
  if (failure.code !== code || typeof failure.error !== 'object' || !failure.error) throw reason;
  return failure.error as MatchmakingError;
}

/** True if the server has refused the login. Lower codes mean that the connection has failed. */
const isFromServer = ({ code = 0 }: MatchmakingError): boolean => code >= EnErrorCode.CODE_WS_CLOSE_CONSENTED;

/** Returns the data for a reconnect if the refusal contains it. */
const readOpenSession = ({ code, message }: MatchmakingError) =>
  code === EnErrorCode.CODE_NEED_RECONNECT_ROOM ? parseRejoinRecord(message) : undefined;

function parseChannelData(text: string | undefined): Record<string, string | number> {
  if (!text) return {};
  try {
    const data: unknown = JSON.parse(text);
    return typeof data === 'object' && data !== null ? (data as Record<string, string | number>) : {};
  } catch (error) {
    Logger.warn('The channel data of the account cannot be read.', error);
    return {};
  }
}

Socket.relogin = () => {
  const { platform } = PlatformManager.instance;
  if (!ports.runtime.isMiniGame || !platform?.enableAutoLogin() || !loadPlayer().playerData.isLogined) return undefined;
  return new Promise((resolve, reject) => {
    new SocketLoginTask().run((task, success) => (success ? resolve() : reject(task.error)));
  });
};
