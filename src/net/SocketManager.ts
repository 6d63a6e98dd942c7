/*
 * Runs the life of one room connection on top of the session given to `setupSession`, which must
 * come before `connect`. An attempt whose `session.connect` yields true must also pass a heartbeat
 * before it succeeds. From then on a one-shot timer sends heartbeats, and each success sets the
 * timer for the next one. Errors and broadcasts from the session leave through two distributors,
 * keyed by error code and by command. All state is static, so every caller shares the same
 * session, timer and failure count.
 */
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import type { EnMid } from '#schema/pb';
import type { ColyseusSession } from './ColyseusSession';
import { MessageDistributor } from './MessageDistributor';
import type { NetworkResponsePart } from './NetworkResponsePart';
import type { JoinRecord } from './ports';
import {
  ExceptionCode,
  NetworkStatus,
  type SocketError,
  SocketNumbers,
  SocketState,
  socket,
  toSocketError,
} from './SocketDefines';
import type { Broadcast } from './SocketSession';

const TAG = '[SocketManager]';

/** Opens, checks, pauses and closes the connection to the server room. */
export class SocketManager {
  static session: ColyseusSession | undefined;
  static readonly broadcastDistributor = new MessageDistributor<EnMid, NetworkResponsePart>();
  static readonly exceptionDistributor = new MessageDistributor<number, SocketError>();
  /**
   * Cancels the timer of the next heartbeat. Undefined after `stopHeartbeat`.
   */
  private static stopTimer: (() => void) | undefined;
  /**
   * Heartbeat failures in a row. A successful regular heartbeat or `shutdown` sets it back to 0.
   */
  private static failedHeartbeats = 0;
  /**
   * The attempt in progress, or undefined if there is none.
   */
  private static connecting: Promise<void> | undefined;

  static setupSession(session: ColyseusSession): void {
    SocketManager.session = session;
    session.exceptionHandler = SocketManager.onException;
    session.broadcastReceiver = SocketManager.onBroadcast;
  }

  /** Resolves when the connection works. Calls during an attempt return the same promise. */
  static connect(record: JoinRecord): Promise<void> {
    // The `record` of a call during an attempt is ignored, because the running attempt keeps its
    // own. `finally` clears the field after failures too, so the next call can start afresh.
    SocketManager.connecting ??= SocketManager.connectAndCheck(record).finally(() => {
      SocketManager.connecting = undefined;
    });
    return SocketManager.connecting;
  }

  /** Reconnects to the last session. If this fails, rejects with an error whose `origin` is the cause. */
  static async reconnect(): Promise<void> {
    socket.log(TAG, 'begin reconnect');
    SocketManager.shutdown();
    // Waits until the attempt that `shutdown` has stopped is over. Otherwise `connect` would return the promise of that
    // attempt.
    await SocketManager.connecting?.catch(() => {});
    try {
      await SocketManager.connect({ reconnect: true });
    } catch (reason) {
      const origin = toSocketError(reason);
      Logger.error(`${TAG} reconnect error:`, origin);
      SocketManager.shutdown();
      // The code is replaced, so callers can tell a failed reconnect from a failed first
      // connection. The original code remains in `origin`.
      throw { code: ExceptionCode.RECONNECT_FAILURE, error: origin.error, origin } satisfies SocketError;
    }
  }

  /** Closes the connection, but does not end the session on the server. */
  static shutdown(): void {
    socket.log(TAG, 'client close session');
    SocketManager.stopHeartbeat();
    SocketManager.failedHeartbeats = 0;
    SocketManager.session?.close(false);
  }

  static async sendHeartbeat(): Promise<void> {
    const { session } = SocketManager;
    if (!session) return socket.reject(ExceptionCode.SOCKET_CLOSED, 'no session');
    const request = session.heartbeatRequest();
    // Lets the heartbeat go out even while the session is paused.
    request.passThroughIfSessionPause = true;
    request.timeout = SocketNumbers.HEARTBEAT_TIMEOUT;
    request.isSimple = true;
    await session.send(request);
  }

  /** Sends the next heartbeat after `heartbeatInterval` seconds. */
  static pollHeartbeat(): void {
    // Without a session the interval is 0, so the timer fires at once, but `sendRegularHeartbeat`
    // then returns without sending.
    const interval = SocketManager.session?.config.heartbeatInterval ?? 0;
    SocketManager.stopHeartbeat();
    SocketManager.stopTimer = ports.clock.after(interval * 1000, () => void SocketManager.sendRegularHeartbeat());
  }

  static onNetworkChanged(status: NetworkStatus): void {
    if (status === NetworkStatus.None) {
      SocketManager.onException({ code: ExceptionCode.NETWORK_UNREACHABLE, error: 'device network disconnected' });
    } else {
      const error = `network changed to ${NetworkStatus[status]}`;
      SocketManager.onException({ code: ExceptionCode.NETWORK_CHANGE, error });
    }
  }

  static readonly onException = (error: SocketError): void => {
    Logger.error(`${TAG} exception:`, error);
    SocketManager.exceptionDistributor.receive(error.code, error);
  };

  static readonly onBroadcast = ({ cmd, response }: Broadcast): void => {
    socket.log(TAG, `broadcast: ${cmd},`, response);
    SocketManager.broadcastDistributor.receive(cmd, response);
  };

  static readonly onAppEnterForeground = (): void => {
    const { session } = SocketManager;
    session?.resume();
    if (session?.isConnected) SocketManager.pollHeartbeat();
  };

  static readonly onAppEnterBackground = (): void => {
    const { session } = SocketManager;
    if (!session?.isConnected) return;
    // Only cancels the timer. A heartbeat already under way may still finish, but
    // `sendRegularHeartbeat` sets no new timer while the session is paused.
    SocketManager.stopHeartbeat();
    session.pause();
  };

  private static async connectAndCheck(record: JoinRecord): Promise<void> {
    const { session } = SocketManager;
    if (!session) throw { code: ExceptionCode.CONNECT_FAILURE, error: 'no session' } satisfies SocketError;
    // When the game goes to the background, these callbacks run before those of the managers. So requests are already
    // paused when `PlayerManager` saves.
    Entry.onAppEnterForeground(SocketManager.onAppEnterForeground);
    Entry.onAppEnterBackground(SocketManager.onAppEnterBackground);
    try {
      // If `connect` yields false but the session is connected, the attempt succeeds without a
      // heartbeat check. False without a connection is an error.
      if (await session.connect(record)) await SocketManager.checkConnection(session);
      else if (!session.isConnected) {
        socket.log(TAG, `connect failed: ${SocketState[session.status]}`);
        throw { code: ExceptionCode.CONNECT_FAILURE, error: 'the room cannot be used' } satisfies SocketError;
      }
    } catch (reason) {
      const error = toSocketError(reason);
      Logger.error(`${TAG} connect error:`, error);
      SocketManager.shutdown();
      throw error;
    }
  }

  private static async checkConnection(session: ColyseusSession): Promise<void> {
    try {
      await SocketManager.sendHeartbeat();
    } catch (error) {
      socket.log(TAG, 'check socket heartbeat error: ', error);
      throw error;
    }
    socket.log(TAG, 'check socket heartbeat success.');
    socket.log(TAG, 'check socket success');
    // If the game went to the background during the check, `onAppEnterForeground` starts the
    // polling later.
    if (!session.isPaused) SocketManager.pollHeartbeat();
    session.slopWaitingRequests();
  }

  private static async sendRegularHeartbeat(): Promise<void> {
    const { session } = SocketManager;
    // A failed heartbeat is repeated at once, without waiting for the interval. With a limit of 3,
    // for example, failures 1 and 2 loop and failure 3 reports `HEARTBEAT_ERROR` and ends the
    // polling.
    while (session?.isConnected) {
      try {
        await SocketManager.sendHeartbeat();
        SocketManager.failedHeartbeats = 0;
        if (session.isConnected && !session.isPaused) SocketManager.pollHeartbeat();
        return;
      } catch (reason) {
        // If the connection closed in the meantime, the failure is neither counted nor reported
        // here.
        if (!session.isConnected) return;
        Logger.error(`${TAG} regular heartbeat error:`, reason);
        SocketManager.failedHeartbeats++;
        Logger.warn(`${TAG} heartbeat failure count: ${SocketManager.failedHeartbeats}`);
        if (SocketManager.failedHeartbeats < SocketNumbers.MAX_HEARTBEAT_FAILURE_COUNT) continue;
        Logger.error(`${TAG} regular heartbeat failure:`, reason);
        SocketManager.onException({ code: ExceptionCode.HEARTBEAT_ERROR, error: toSocketError(reason).error });
        return;
      }
    }
  }

  private static stopHeartbeat(): void {
    SocketManager.stopTimer?.();
    SocketManager.stopTimer = undefined;
  }
}
