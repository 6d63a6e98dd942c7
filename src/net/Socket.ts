import { isMessage } from '@bufbuild/protobuf';
import { BehaviorSubject } from 'rxjs';
import { saveReplaced } from '#data/saveMoments';
import { engine } from '#engine/Engine';
import { retryUntilLoaded, SHORT_RETRY_PAUSE_MS } from '#framework/assets/retryUntilLoaded';
import { Logger } from '#framework/host/Logger';
import { gameLeft } from '#platform/gameLeft';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, NsUserSaveDataSchema } from '#schema/pb';
import { ColyseusSession, isSessionLost } from './ColyseusSession';
import { askToRestart, askToRetry, getConnectionWindow, handleConnected } from './connectionTips';
import { isShownToPlayer, showRefusal } from './JoinRefusal';
import { NetworkManager } from './NetworkManager';
import { NetworkReachability } from './NetworkReachability';
import type { NetworkResponsePart } from './NetworkResponsePart';
import { type JoinRecord, type MatchmakingError, services } from './ports';
import type { SingleRoomState } from './SingleRoomState';
import type { SocketConfig } from './SocketConfig';
import { ExceptionCode, type SocketError, SocketNumbers, toSocketError } from './SocketDefines';
import { SocketManager } from './SocketManager';
import { waitRealSeconds } from './waitRealSeconds';

const TAG = '[Socket]';

/** The game's connection to the server room. Logs in, reconnects automatically, and asks the player if that fails. */
export class Socket {
  static session: ColyseusSession | undefined;
  static readonly stateSignal = new BehaviorSubject<SingleRoomState | undefined>(undefined);
  /** True if only a restart of the game can connect the player again. */
  static isOver = false;
  /** True during a login. Automatic reconnects are off then, because the login opens the connection itself. */
  static isLoggingIn = false;
  /**
   * Logs in again without any action of the player. Returns undefined if that is impossible. Set by `SocketLoginTask`.
   */
  static relogin: (() => Promise<void> | undefined) | undefined;
  private static attempts = 0;
  private static reconnecting: Promise<void> | undefined;

  static get state(): SingleRoomState | undefined {
    return Socket.stateSignal.value;
  }

  /** Creates the session, without connecting. Call this before the login. */
  static setup(config: SocketConfig): void {
    const session = new ColyseusSession(config);
    if (Socket.session) SocketManager.shutdown();
    else {
      NetworkReachability.warmUp();
      NetworkReachability.on(({ currentStatus }) => SocketManager.onNetworkChanged(currentStatus));
      SocketManager.exceptionDistributor.all((code, error) => Socket.handleSocketException(code, error));
      SocketManager.broadcastDistributor.all((cmd, part) => Socket.handleSocketBroadcast(cmd, part));
      gameLeft.attach('Socket', () => {
        Socket.end();
        askToRestart(playerId(), '游戏已停止，请重新进入', '重新进入');
      });
      saveReplaced.attach('Socket', Socket.handleOtherPage);
    }
    Socket.session = session;
    Socket.isOver = false;
    SocketManager.setupSession(session);
    NetworkManager.session.room = session;
  }

  /**
   * Logs in, or continues the last session. Resolves with the state of the server room. Throws if the game has ended,
   * because the login would end the session of the tab or device that the player uses now.
   */
  static async login(record: JoinRecord): Promise<SingleRoomState> {
    Socket.throwIfOver();
    await SocketManager.connect(record);
    const { session } = Socket;
    if (!session) throw { code: ExceptionCode.CONNECT_FAILURE, error: 'no session' } satisfies SocketError;
    const state = await session.waitForState().catch((reason: unknown) => {
      SocketManager.shutdown();
      throw reason;
    });
    handleConnected();
    session.onSessionStateChanged((each) => {
      services.save?.updateUserDataState(each);
      Socket.stateSignal.next(each);
    });
    return state;
  }

  static throwIfOver(): void {
    if (Socket.isOver) throw { code: ExceptionCode.SOCKET_CLOSED, error: 'the game has ended' } satisfies SocketError;
  }

  /** Merges the save on this device with the server save, then uploads it and allows requests that include the save. */
  static async compareSaves(): Promise<void> {
    await services.save?.queryLatestUserData(true);
    services.save?.sync();
    Socket.session?.allowSaves();
  }

  /**
   * Reconnects to the session. Does nothing during a login, after the end of the session, and while the connection
   * window is open. Calls during a reconnect return the same promise.
   */
  static reconnect(): Promise<void> {
    if (Socket.isReconnectBlocked || getConnectionWindow()?.isViewVisible) return Promise.resolve();
    Socket.reconnecting ??= Socket.reconnectWithRetries().finally(() => {
      Socket.reconnecting = undefined;
    });
    return Socket.reconnecting;
  }

  /** Closes the connection and stops all saving until the game restarts. */
  static end(): void {
    if (Socket.isOver) return;
    Socket.isOver = true;
    // Nothing is saved any more, so a finger that is still on the screen must not merge or claim anything.
    engine.touches.cancelAll();
    if (!Socket.session?.isReplaced) services.save?.synchronizeUserData();
    services.save?.stopSaving();
    SocketManager.shutdown();
    Socket.session?.rejectWaitingRequests();
  }

  /** Called when another device or browser tab continues the player's session. */
  static readonly handleOtherPage = (): void => {
    Socket.end();
    askToRestart(playerId());
  };

  static handleSocketException(code: number, error: SocketError): void {
    Logger.error(`${TAG} handleSocketException:`, code, error);
    if (error.extInfo?.colyseusCode === EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE) {
      // Forgets the session, because another login has ended it or continues it.
      Socket.session?.clearReconnectRoomInfo();
      Socket.handleOtherPage();
      return;
    }
    // An error during a login or reconnect closes the connection. This rejects the pending requests, so that the
    // attempt fails at once.
    if ((Socket.isLoggingIn || Socket.reconnecting) && Socket.session?.isConnected) SocketManager.shutdown();
    // Stops here during a login, which shows its own errors, or before the first state has arrived.
    if (Socket.isLoggingIn || !Socket.session?.state) return;
    if (code !== ExceptionCode.NETWORK_UNREACHABLE) void Socket.reconnect();
    else if (!getConnectionWindow()?.isViewVisible) Socket.askToReconnect('网络连接断开，请检查网络后重试');
  }

  /**
   * Called for each message that answers no waiting request, such as a push. If the server has changed the save, the
   * game fetches it, because a push can contain only the digest. Applying the push directly could undo newer progress.
   * The result is not uploaded, because the server may announce each upload, too.
   */
  static handleSocketBroadcast(cmd: EnMid, part: NetworkResponsePart): void {
    const { save } = services;
    if (cmd !== EnMid.MID_NS_USER_SAVE_DATA || !part.isSuccess || !save) return;
    if (!isMessage(part.content, NsUserSaveDataSchema)) return;
    const { data, sign } = part.content;
    if (!data && (!sign || sign === save.userDataSnapshotMd5)) return;
    save
      .queryLatestUserData(true)
      .catch((error) => Logger.warn(`${TAG} the game fetches the changed save before its next upload.`, error));
  }

  private static get isReconnectBlocked(): boolean {
    return Socket.isOver || Socket.isLoggingIn;
  }

  private static askToReconnect(body: string): void {
    askToRetry(playerId(), body, () => void Socket.reconnect());
  }

  private static async reconnectWithRetries(): Promise<void> {
    Socket.attempts = 0;
    try {
      while (!(await Socket.tryToReconnect()));
      // Not awaited, so that a new reconnect can start if the connection is lost during the comparison.
      void Socket.compareSavesWithRetries();
    } catch (error) {
      Logger.error(`${TAG} reconnect error:`, error);
    }
  }

  /**
   * Repeats `compareSaves` until it succeeds or the connection is lost. If it fails while the connection still works,
   * rejects the waiting requests.
   */
  private static async compareSavesWithRetries(): Promise<void> {
    const { session } = Socket;
    const isWanted = () => Boolean(session?.isConnected && session.blocksSaves);
    const compare = () =>
      Socket.compareSaves().catch((error: unknown) => {
        if (isWanted()) session?.rejectWaitingRequests();
        throw error;
      });
    await retryUntilLoaded("The server's save", compare, isWanted, SHORT_RETRY_PAUSE_MS);
  }

  /**
   * Tries to reconnect once. Returns true if the connection works again, false if another attempt may help. Throws if
   * no other attempt may follow automatically.
   */
  private static async tryToReconnect(): Promise<boolean> {
    Socket.attempts++;
    if (Socket.attempts > SocketNumbers.MAX_RECONNECT_COUNT) {
      // Rejects the waiting requests, because the next attempt may start much later.
      Socket.session?.rejectWaitingRequests();
      Socket.askToReconnect('连接服务器失败，请重试');
      throw new Error('reconnect failure');
    }
    await waitRealSeconds(1);
    if (Socket.isReconnectBlocked)
      throw new Error('Reconnecting has stopped: the session has ended, or a login is running.');
    try {
      await SocketManager.reconnect();
      handleConnected();
      return true;
    } catch (reason) {
      // Gives up if the session has ended or a login has started during this attempt.
      if (Socket.isReconnectBlocked) throw reason;
      const refusal = toSocketError(reason).error as MatchmakingError | undefined;
      if (refusal && showRefusal(refusal)) {
        Socket.end();
        throw reason;
      }
      // Without stored data for a reconnect, the session was lost before, and the automatic login has failed.
      if (!isSessionLost(refusal) && Socket.session?.shouldReconnect) return false;
      // After `CODE_MATCHMAKE_EXPIRED`, the server room still exists, so another device has probably continued the session.
      // An automatic login would close the connection of that device.
      const relogin = refusal?.code === EnErrorCode.CODE_MATCHMAKE_EXPIRED ? undefined : Socket.relogin?.();
      if (relogin) {
        try {
          await relogin;
          return true;
        } catch (error) {
          // The login may have ended the session, and then shows its own message.
          if (isShownToPlayer(error)) Socket.end();
          else if (!Socket.isOver) Socket.askToReconnect('连接服务器失败，请重试');
          throw error;
        }
      }
      Socket.end();
      askToRestart(playerId());
      throw reason;
    }
  }
}

const playerId = (): string => String(Socket.session?.config.getParameter('uid') ?? '');
