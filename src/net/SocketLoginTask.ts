import { UserModelOptions } from '#data/models/UserModelOptions';
import { UserDataModel } from '#data/UserDataModel';
import { Context } from '#framework/async/Context';
import { PromiseError } from '#framework/async/PromiseError';
import { Task } from '#framework/async/Task';
import { registerClass } from '#framework/classes/registry';
import { UserType } from '#framework/constants/GameEnum';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { PlatformManager } from '#platform/PlatformManager';
import { device } from '#platform/page';
import { EnErrorCode } from '#schema/apiMsg';
import { announceAccount } from './announceAccount';
import { isSessionLost } from './ColyseusSession';
import {
  allowsOnlyGuests,
  canChannelFindAccount,
  chooseJoinRecord,
  mustAskWhoPlays,
  type StoredPlayer,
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

/** Value of `refusals` at which the player is asked to try again. */
const MAX_REFUSALS = 3;

/**
 * Logs the player in, then fetches the server save.
 *
 * It continues the last session if the device has stored one. Otherwise, it starts a new session, such as with the stored
 * token. At the start of the game, some runtimes always start a new one, because another player may use the phone. If the
 * connection fails, it asks the player to try again.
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
  /** Number of refused logins in a row after which this task has tried again without asking the player. */
  private refusals = 0;
  /** Id of the account that the player has given up for a new game. */
  private givenUpId = '';
  /** User type of the last login, even a failed one. Undefined if this task has only continued a session. */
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
      const account = this.context?.retrieveDataFromEnvironment<AccountRecord>(LoginContextKey.Login);
      if (account) announceAccount(account);
      this.end(true);
    } catch (error) {
      Logger.error('[SocketLoginTask] login error:', error);
      if (!RETRYABLE_CODES.includes(toSocketError(error, ExceptionCode.NONE).code)) this.end(false, error);
      // If the game has ended, another attempt can't help: the player must restart it.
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
    // Otherwise, two new browser tabs would create two accounts.
    const runExclusively = this.player.isLogined ? undefined : device.page?.runExclusively;
    await (runExclusively ? runExclusively(() => this.enterAsNewcomer(context)) : this.enterServerRoom(context));
    // Asks again whether Apple reviews the app if there was no response at the start, because the game sells nothing until
    // then. Not awaited, because the request is not sent while the game is in the background.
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
    return this.enterServerRoom(context);
  }

  /** Connects, then stores the account on this device. */
  private async enterServerRoom(context: Context): Promise<void> {
    device.page?.takeOverSession?.(Socket.handleOtherPage);
    // If the game was closed directly after the first login, before it knew the account, it only continues the session now.
    // `joinedType` then does not say that the player is a guest.
    const isFirstGuest = !this.player.isLogined && allowsOnlyGuests();
    let state = await this.connect();
    while (!(await this.acceptAccount(state))) {
      // Tries again with the stored account.
      SocketManager.shutdown();
      Socket.session?.clearReconnectRoomInfo();
      state = await this.connect();
    }
    const userType = this.joinedType ?? (isFirstGuest ? UserType.Guest : this.player.userType);
    this.player.userType = userType;
    context.putDataIntoEnvironment(LoginContextKey.UserType, userType);
    if (services.save) services.save.userType = userType;
    context.putDataIntoEnvironment(LoginContextKey.UserState, state, true);
    if (readRoomState(state, context, this.player)) SocketLoginTask.isNew = true;
  }

  /**
   * Connects to a server room. After a failed attempt, the server's answer decides how the next one connects. README.md
   * has a table of these answers.
   */
  private async connect(): Promise<SingleRoomState> {
    // The stored session may belong to an earlier player of this phone.
    if (SocketLoginTask.isFirstLogin && mustAskWhoPlays(this.player)) Socket.session?.clearReconnectRoomInfo();
    SocketLoginTask.isFirstLogin = false;
    let record = await this.createRecord();
    while (true) {
      try {
        const state = await Socket.login(record);
        this.refusals = 0;
        return state;
      } catch (reason) {
        // The stored session and account may belong to another browser tab now, so they must not change.
        Socket.throwIfOver();
        record = await (record.reconnect ? this.handleFailedReconnect(reason) : this.handleFailedLogin(reason));
      }
    }
  }

  /**
   * Returns the data for an attempt: continues the last session if there is one, else starts a new one. `player` decides
   * if a new session uses the stored account.
   */
  private async createRecord(player: StoredPlayer = this.player): Promise<JoinRecord> {
    if (Socket.session?.shouldReconnect) return { reconnect: true };
    const record = await chooseJoinRecord(player);
    // Set before the login, because the server may tell the game to continue an open session instead.
    this.joinedType = userTypeOf(record, player.userType);
    return { data: {}, ...record };
  }

  /** Returns the data for the attempt after a failed reconnect. Throws if only the player can help. */
  private async handleFailedReconnect(reason: unknown): Promise<JoinRecord> {
    const refusal = refusalOf(reason, ExceptionCode.RECONNECT_FAILURE);
    Logger.error('[SocketLoginTask] reconnect failure:', refusal.code);
    // `Socket.session` has already forgotten a lost session, so `createRecord` starts a new one.
    if (!isSessionLost(refusal)) {
      const shownError = showRefusal(refusal);
      if (shownError || !isFromServer(refusal)) throw shownError ?? reason;
      // Possibly only the stored session is invalid.
      Socket.session?.clearReconnectRoomInfo();
    }
    return this.createRecord();
  }

  /** Returns the data for the attempt after a failed login. Throws if only the player can help. */
  private async handleFailedLogin(reason: unknown): Promise<JoinRecord> {
    const refusal = refusalOf(reason, ExceptionCode.CONNECT_FAILURE);
    Logger.error('[SocketLoginTask] connect failure:', refusal.code);
    const openSession = readOpenSession(refusal);
    if (!openSession && !isAccountUnknown(refusal)) throw showRefusal(refusal) ?? reason;
    this.refusals++;
    if (this.refusals >= MAX_REFUSALS) {
      this.refusals = 0;
      throw reason;
    }
    if (openSession) {
      Logger.info('The last session of this player is still open. The game continues it.');
      if (this.refusals > 1) await this.pause();
      Socket.session?.saveRoomInfo(openSession);
      return this.createRecord();
    }
    Logger.warn(`code: ${refusal.code}, 1s重新登录`);
    await this.pause();
    if (await canChannelFindAccount(this.player)) {
      // Without `isLogined`, the next login asks the channel instead of using the stored token.
      return this.createRecord({ isLogined: false, userType: this.player.userType });
    }
    // If the player wants to keep the account, the next attempt uses it again.
    await this.giveUpAccount();
    return this.createRecord();
  }

  /** Waits a second before the next attempt. Throws if the game has ended meanwhile. */
  private async pause(): Promise<void> {
    await waitRealSeconds(1);
    Socket.throwIfOver();
  }

  /**
   * Decides what happens if the server has answered with another account than the stored one. Returns false if the player
   * wants to try again with the stored account.
   */
  private async acceptAccount({ player }: SingleRoomState): Promise<boolean> {
    const { isLogined, userId } = this.player;
    if (!isLogined || player?.userInfo?.uid === userId) return true;
    if (mustAskWhoPlays(this.player)) {
      // Another player uses the phone now.
      SocketLoginTask.userData?.setAside();
      return true;
    }
    // The server does not know the stored account.
    return this.giveUpAccount();
  }

  /**
   * Forgets the stored account and sets its save aside. If the player may have progress or purchases in it, asks first,
   * and returns false if the player wants to try again with this account. Throws if a game is running.
   */
  private async giveUpAccount(): Promise<boolean> {
    if (services.save?.instance) {
      // The game would upload its save to the next account.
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

  private putAccountIntoSettings(): void {
    const { userId, userToken } = this.player;
    Socket.session?.config.setParameter('uid', userId || undefined).setParameter('token', userToken || undefined);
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

/** Returns the server's answer to a failed attempt. Rethrows errors with another code than `code`, such as a timeout. */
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

Socket.relogin = () => {
  const { platform } = PlatformManager.instance;
  if (!ports.runtime.isMiniGame || !platform?.enableAutoLogin() || !loadPlayer().playerData.isLogined) return undefined;
  return new Promise((resolve, reject) => {
    new SocketLoginTask().run((task, success) => (success ? resolve() : reject(task.error)));
  });
};
