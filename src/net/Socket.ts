import { isMessage } from '@bufbuild/protobuf';
import { BehaviorSubject } from 'rxjs';
import { saveReplaced } from '#data/saveMoments';
import { Logger } from '#framework/Logger';
import { retryUntilLoaded, SHORT_RETRY_PAUSE_MS } from '#framework/retryUntilLoaded';
import { gameLeft } from '#platform/gameLeft';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, NsUserSaveDataSchema } from '#schema/pb';
import { ColyseusSession, isSeatGone } from './ColyseusSession';
import { askToRestart, askToRetry, connectionTip, handleConnected } from './connectionTips';
import { showRefusal } from './JoinRefusal';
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

/** The room connection as the game sees it: logs in, comes back after drops, and asks the player when it cannot. */
export class Socket {
  static session: ColyseusSession | undefined;
  static readonly stateSignal = new BehaviorSubject<SingleRoomState | undefined>(undefined);
  /** Only a restart brings the player back. */
  static isOver = false;
  /** Whoever logs in answers for the line alone, until he is in: a seat taken behind his back would not let him in. */
  static isLoggingIn = false;
  /** Logs in anew where the runtime can do so without the player, else gives nothing; the login puts it in place. */
  static relogin: (() => Promise<void> | undefined) | undefined;
  private static attempts = 0;
  private static reconnecting: Promise<void> | undefined;

  static get state(): SingleRoomState | undefined {
    return Socket.stateSignal.value;
  }

  /** Once, before the login. */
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
      saveReplaced.attach('Socket', () => {
        Socket.end();
        askToRestart(playerId());
      });
    }
    Socket.session = session;
    Socket.isOver = false;
    SocketManager.setupSession(session);
    NetworkManager.session.room = session;
  }

  /** Resolves with the first state of the room. */
  static async login(record: JoinRecord): Promise<SingleRoomState> {
    await SocketManager.connect(record);
    // The state travels ahead of the answer to the connection's first heartbeat.
    const state = Socket.session?.state;
    if (!state) {
      SocketManager.shutdown();
      throw { code: ExceptionCode.CONNECT_FAILURE, error: 'the room told no state' } satisfies SocketError;
    }
    handleConnected();
    Socket.session?.onSessionStateChanged((each) => {
      services.save?.updateUserDataState(each);
      Socket.stateSignal.next(each);
    });
    return state;
  }

  /** Compares this device's save with the server's. Until then no request takes the save along. */
  static async compareSaves(): Promise<void> {
    await services.save?.queryLatestUserData(true);
    Socket.session?.sendSaves();
  }

  /** Comes back to the seat, unless the player is being asked. One at a time; never rejects. */
  static reconnect(): Promise<void> {
    if (Socket.isReconnectBlocked || connectionTip()?.isViewVisible) return Promise.resolve();
    Socket.reconnecting ??= Socket.reconnectWithRetries().finally(() => {
      Socket.reconnecting = undefined;
    });
    return Socket.reconnecting;
  }

  /** Ends the session for good, and with it the saving: whoever plays on with this account elsewhere has the newer save. */
  static end(): void {
    if (Socket.isOver) return;
    Socket.isOver = true;
    if (!Socket.session?.isReplaced) services.save?.writeLocalSave();
    services.save?.stopSaving();
    SocketManager.shutdown();
    Socket.session?.refuseWaiting();
  }

  static handleSocketException(code: number, error: SocketError): void {
    Logger.error(`${TAG} handleSocketException:`, code, error);
    if (error.extInfo?.colyseusCode === EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE) {
      // Whoever came later plays there by now. He may not have heard of his seat yet, and would lose it to the old one.
      Socket.session?.clearReconnectRoomInfo();
      Socket.end();
      askToRestart(playerId());
      return;
    }
    // What was asked on a line that has only just come fails now, and whoever wants the line tries again.
    if ((Socket.isLoggingIn || Socket.reconnecting) && Socket.session?.isConnected) SocketManager.shutdown();
    // Nobody has been in yet.
    if (Socket.isLoggingIn || !Socket.session?.state) return;
    if (code !== ExceptionCode.NETWORK_UNREACHABLE) void Socket.reconnect();
    else if (!connectionTip()?.isViewVisible) Socket.askToReconnect('网络连接断开，请检查网络后重试');
  }

  /**
   * The server has something for this player. It comes with the answer to the next save: laid over the live one as it was
   * told, it would undo what was played since, or count twice.
   */
  static handleSocketBroadcast(cmd: EnMid, part: NetworkResponsePart): void {
    const { save } = services;
    if (cmd !== EnMid.MID_NS_USER_SAVE_DATA || !part.isSuccess || !save) return;
    if (!isMessage(part.content, NsUserSaveDataSchema)) return;
    const { data, sign } = part.content;
    if (data) save.upload().catch((error) => Logger.warn(`${TAG} what the server gives comes later.`, error));
    if (sign) save.userDataSnapshotMd5 = sign;
  }

  /** Nobody may come back to the seat now. */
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
      // Not awaited: a line that drops before the answer must be able to start a new comeback.
      void Socket.compareSavesWithRetries();
    } catch (error) {
      Logger.error(`${TAG} reconnect error:`, error);
    }
  }

  /** Repeats a failed comparison while the connection stands. Each failure ends the requests that wait for it. */
  private static async compareSavesWithRetries(): Promise<void> {
    const { session } = Socket;
    const isWanted = () => Boolean(session?.isConnected && session.holdsSaves);
    const compare = () =>
      Socket.compareSaves().catch((error: unknown) => {
        if (isWanted()) session?.refuseWaiting();
        throw error;
      });
    await retryUntilLoaded("The server's save", compare, isWanted, SHORT_RETRY_PAUSE_MS);
  }

  /** True when the connection stands again, false when it is worth another try. */
  private static async tryToReconnect(): Promise<boolean> {
    Socket.attempts++;
    if (Socket.attempts > SocketNumbers.MAX_RECONNECT_COUNT) {
      // The next attempt begins only when the player has answered, and callers must not wait for that.
      Socket.session?.refuseWaiting();
      Socket.askToReconnect('连接服务器失败，请重试');
      throw new Error('reconnect failure');
    }
    await waitRealSeconds(1);
    if (Socket.isReconnectBlocked) throw new Error('the session has ended, or begins anew');
    try {
      await SocketManager.reconnect();
      handleConnected();
      return true;
    } catch (reason) {
      // The player has been told while this was on its way, or logs in.
      if (Socket.isReconnectBlocked) throw reason;
      const refusal = toSocketError(reason).error as MatchmakingError | undefined;
      if (refusal && showRefusal(refusal)) {
        Socket.end();
        throw reason;
      }
      if (!isSeatGone(refusal)) return false;
      Socket.attempts = 0;
      const relogin = Socket.relogin?.();
      if (relogin) {
        return relogin.then(
          () => true,
          () => false,
        );
      }
      Socket.end();
      askToRestart(playerId());
      throw reason;
    }
  }
}

const playerId = (): string => String(Socket.session?.config.getParameter('uid') ?? '');
