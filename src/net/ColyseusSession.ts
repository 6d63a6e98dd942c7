import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, type NcMessage, NcMessageSchema, type NsMessage, NsMessageSchema } from '#schema/pb';
import { ColyseusRequestSerialization } from './ColyseusRequestSerialization';
import { ColyseusResponseSerialization } from './ColyseusResponseSerialization';
import { completeState } from './completeState';
import { deviceSeconds, newMessageId } from './envelope';
import { makeTicket } from './joinTicket';
import { type JoinRecord, type MatchmakingError, type RoomClient, type RoomLink, services } from './ports';
import { type RejoinRecord, RejoinStore } from './RejoinRecord';
import type { SingleRoomState } from './SingleRoomState';
import { ExceptionCode, SocketNumbers, socket, toSocketError } from './SocketDefines';
import { SocketRequest } from './SocketRequest';
import { SocketResponse } from './SocketResponse';
import { SocketSession } from './SocketSession';
import { waitRealSeconds } from './waitRealSeconds';

const ROOM_NAME = 'SingleRoom';
const TAG = '[ColyseusSession]';
const MESSAGE_TYPE = 1;
/** `JoinRecord.type` of a login with the account's token. */
const TOKEN_JOIN_TYPE = 1;

/** Seconds by which the game clock can differ from the server time before it is corrected. */
const MAX_CLOCK_DRIFT_SECONDS = 2;

const SESSION_LOST_CODES: readonly number[] = [
  EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID,
  EnErrorCode.CODE_MATCHMAKE_UNHANDLED,
  EnErrorCode.CODE_MATCHMAKE_EXPIRED,
];

/** True if no reconnect to the session is possible after this error. */
export const isSessionLost = (error: MatchmakingError | undefined): boolean =>
  SESSION_LOST_CODES.includes(error?.code ?? 0);

/** Number of refusals with `CODE_MATCHMAKE_EXPIRED` after which the session counts as lost. */
const MAX_EXPIRED_REPLIES = 15;

/** True if the server has not filled the state yet. Empty records and lists can exist already. */
const isEmpty = (value: unknown): boolean =>
  typeof value === 'object' && value ? Object.values(value).every(isEmpty) : !value;

/**
 * Connection to the server room through the Colyseus library. Stores the data for a reconnect, so that the player can
 * continue the session even after a restart of the game.
 */
export class ColyseusSession extends SocketSession {
  protected override reqSerialization = new ColyseusRequestSerialization();
  protected override rspSerialization = new ColyseusResponseSerialization();
  private room: RoomLink | undefined;
  private roomState: SingleRoomState | undefined;
  /** True if `roomState` belongs to the current server room, and not to an earlier one. */
  private isStateCurrent = false;
  private stateListener: ((state: SingleRoomState) => void) | undefined;
  /** Set while `waitForState` waits. Called after each new state, and when the connection is closed. */
  private handleNewState: (() => void) | undefined;
  private readonly rejoin = new RejoinStore();
  /** Client of the running login or reconnect. */
  private joiningClient: RoomClient | undefined;
  /**
   * Seconds to add to the device clock to get the server time for a ticket. 0 until the server has refused a ticket
   * because of its time.
   */
  private clockLag = 0;

  /** Last state of the server room. After a lost connection it is kept until a new state arrives. */
  get state(): SingleRoomState | undefined {
    return this.roomState;
  }

  get roomInfo(): RejoinRecord {
    return this.rejoin.record;
  }

  get reconnectToken(): string {
    return this.roomInfo.reconnectToken ?? '';
  }

  get shouldReconnect(): boolean {
    return this.reconnectToken !== '';
  }

  /** True if `clearReconnectRoomInfo` has found that another browser tab has stored its own session. */
  get isReplaced(): boolean {
    return this.rejoin.isReplaced;
  }

  get isRoomValid(): boolean {
    return isUsable(this.room);
  }

  saveRoomInfo(record: RejoinRecord): void {
    this.rejoin.save(record);
  }

  clearReconnectRoomInfo(): void {
    this.rejoin.clear();
  }

  /**
   * Calls `listener` for each new state of the server room, and at once if a state exists. Replaces the previous
   * listener.
   */
  onSessionStateChanged(listener: (state: SingleRoomState) => void): void {
    this.stateListener = listener;
    if (this.roomState) listener(this.roomState);
  }

  /**
   * Resolves with the state of the current server room as soon as it contains the account. Rejects if the connection is
   * closed before, or if the account has not arrived after some seconds.
   */
  waitForState(): Promise<SingleRoomState> {
    return new Promise((resolve, reject) => {
      const end = () => {
        stopTimer();
        this.handleNewState = undefined;
        const state = this.stateWithAccount;
        if (state) resolve(state);
        else reject({ code: ExceptionCode.CONNECT_TIMEOUT, error: 'the server room has not sent the account' });
      };
      const stopTimer = ports.clock.after(SocketNumbers.STATE_TIMEOUT * 1000, end);
      this.handleNewState = () => {
        if (!this.isConnected || this.stateWithAccount) end();
      };
      this.handleNewState();
    });
  }

  /** State of the current server room. Undefined until it contains the account. */
  private get stateWithAccount(): SingleRoomState | undefined {
    return this.isStateCurrent && this.roomState?.player?.userInfo?.uid ? this.roomState : undefined;
  }

  heartbeatRequest(): SocketRequest {
    return SocketRequest.create(EnMid.MID_UNKNOWN);
  }

  protected async onConnect(url: string, record: JoinRecord): Promise<boolean> {
    const options = this.joinOptions(record);
    socket.log(TAG, 'connect to room:', url, options);
    const roomPromise =
      record.type === TOKEN_JOIN_TYPE
        ? this.joinByTicket(url, options)
        : this.openClient(url).create(ROOM_NAME, options);
    return this.waitForRoom(roomPromise, SocketNumbers.CONNECT_TIMEOUT, ExceptionCode.CONNECT_FAILURE);
  }

  /**
   * Logs in with a signed ticket. If the server refuses the time in the ticket, tries again with the server time,
   * because the device clock may be wrong.
   */
  private async joinByTicket(url: string, options: Record<string, unknown>): Promise<RoomLink> {
    const join = () => this.openClient(url, this.ticket()).create(ROOM_NAME, options);
    try {
      return await join();
    } catch (reason) {
      const { code, message } = reason as MatchmakingError;
      if (code !== EnErrorCode.CODE_MATCHMAKE_EXPIRED || !Number(message)) throw reason;
      this.clockLag = Number(message) - deviceSeconds();
      return join();
    }
  }

  /**
   * Repeats the attempt each second while the server answers `CODE_MATCHMAKE_EXPIRED`. It does that also while it has not
   * yet detected that the old connection is lost.
   */
  protected async onReconnect(url: string): Promise<boolean> {
    socket.log(TAG, 'rejoin room:', url);
    for (let attempt = 1; ; attempt++) {
      try {
        const roomPromise = this.openClient(url).reconnect(this.reconnectToken);
        return await this.waitForRoom(roomPromise, SocketNumbers.RECONNECT_TIMEOUT, ExceptionCode.RECONNECT_FAILURE);
      } catch (reason) {
        const refusal = toSocketError(reason).error as MatchmakingError | undefined;
        if (refusal?.code === EnErrorCode.CODE_MATCHMAKE_EXPIRED && attempt < MAX_EXPIRED_REPLIES) {
          await waitRealSeconds(1);
          if (this.isConnecting) continue;
        } else if (isSessionLost(refusal)) this.clearReconnectRoomInfo();
        throw reason;
      }
    }
  }

  protected onSend(request: SocketRequest, message: NcMessage | undefined): void {
    const body = request.rawData;
    const head = message?.head;
    if (body) socket.log(TAG, `send request ${getMessageName(request.cmd)}: `, { head, body });
    else socket.log(TAG, `send request ${getMessageName(request.cmd)}.`, { head });
    if (message) this.room?.sendBytes(MESSAGE_TYPE, toBinary(NcMessageSchema, message));
  }

  protected onClose(leave: boolean): void {
    this.joiningClient?.cancelJoin();
    this.joiningClient = undefined;
    this.room?.close(leave);
    this.room = undefined;
    this.handleNewState?.();
  }

  /** Returns the login data and the parameters of `config`, without user id and token. */
  private joinOptions(record: JoinRecord): Record<string, unknown> {
    const { reconnect, uid, token, ...options } = {
      ...record,
      ...Object.fromEntries(this.config.parameters),
    } as Record<string, unknown>;
    return options;
  }

  private ticket(): string | undefined {
    const uid = this.config.getParameter('uid');
    const token = this.config.getParameter('token');
    return uid && token
      ? makeTicket(String(uid), String(token), deviceSeconds() + this.clockLag, newMessageId())
      : undefined;
  }

  private openClient(url: string, ticket?: string): RoomClient {
    if (!services.createRoomClient)
      throw new Error('No server room can be joined, because services.createRoomClient is not set.');
    this.joiningClient = services.createRoomClient(url, ticket);
    return this.joiningClient;
  }

  /**
   * Resolves with true if the server room can be used. After `seconds` without a result, rejects and cancels the
   * attempt.
   */
  private waitForRoom(roomPromise: Promise<RoomLink>, seconds: number, refusal: ExceptionCode): Promise<boolean> {
    return new Promise((resolve, reject) => {
      const stopTimer = ports.clock.after(seconds * 1000, () => {
        reject({ code: ExceptionCode.CONNECT_TIMEOUT, error: `connect ${seconds} seconds timeout` });
        this.joiningClient?.cancelJoin();
      });
      roomPromise.then(
        (room) => {
          stopTimer();
          this.joiningClient = undefined;
          resolve(this.useRoom(room));
        },
        (error) => {
          stopTimer();
          reject({ code: refusal, error });
        },
      );
    });
  }

  private useRoom(room: RoomLink): boolean {
    this.room = room;
    this.isStateCurrent = false;
    if (!this.isRoomValid) return false;
    this.saveRoomInfo(recordOf(room));
    room.onStateChange((state) => this.changeState(state));
    room.onMessage((type, data) => this.receive(type, data));
    room.onLeave((code) => {
      socket.log(TAG, `room leave: ${code}.`);
      this.reportError(ExceptionCode.LEAVE_ROOM, `room leave: ${code}.`, code);
    });
    room.onError((code, message) => {
      socket.log(TAG, `room error: ${code}, `, message);
      this.reportError(ExceptionCode.CONNECT_ERROR, `room error: ${code}.`, code);
    });
    return true;
  }

  private reportError(code: ExceptionCode, error: string, colyseusCode: number): void {
    this.exceptionHandler?.({ code, error, extInfo: { colyseusCode } });
  }

  private changeState(sentState: SingleRoomState): void {
    if (isEmpty(sentState)) return;
    const state = completeState(sentState);
    socket.log(TAG, 'on room state changed:', state);
    this.roomState = state;
    this.isStateCurrent = true;
    this.stateListener?.(state);
    this.handleNewState?.();
  }

  private receive(type: string | number, data: Uint8Array): void {
    if (typeof type === 'string') return;
    try {
      this.handle(fromBinary(NsMessageSchema, data));
    } catch (error) {
      Logger.error(`${TAG} a message of ${data.length} bytes cannot be read.`, error);
    }
  }

  private handle(reply: NsMessage): void {
    // Sets the clock before the message is handled, because the handling may use the current time. After a sleep of the
    // device, the clock can be hours late.
    if (reply.sTime > 0 && Math.abs(reply.sTime - TickManager.timestamp) > MAX_CLOCK_DRIFT_SECONDS) {
      TickManager.syncTimestamp(reply.sTime);
    }
    const request = reply.msgId ? this.workingRequests.get(reply.msgId) : undefined;
    if (!request) {
      for (const response of this.rspSerialization.httpResponse(reply).contents) {
        this.broadcastReceiver?.({ cmd: response.cmd, response });
      }
      return;
    }
    const response = this.rspSerialization.httpResponse(reply, request.cmd);
    const name = getMessageName(request.cmd);
    if (response.isSuccess) {
      this.onRequestSuccess(request, response);
      socket.log(TAG, `room message: ${name}, `, `msgId: ${request.uuid}, `, response.description());
      return;
    }
    request.response = SocketResponse.from(response);
    this.onRequsetFailure(request, {
      code: response.errorCode,
      error: `request ${name} failure: ${response.errorMessage()}`,
    });
  }
}

const isUsable = (room: RoomLink | undefined): boolean => Boolean(room?.sessionId && room.isOpen);

const recordOf = ({ id, sessionId, reconnectionToken }: RoomLink): RejoinRecord => ({
  roomId: id,
  sessionId,
  reconnectToken: reconnectionToken,
});

const getMessageName = (cmd: EnMid): string =>
  cmd === EnMid.MID_UNKNOWN ? 'HEARTBEAT' : (EnMid[cmd]?.replace('MID_', '') ?? String(cmd));
