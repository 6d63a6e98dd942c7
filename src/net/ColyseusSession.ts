import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import { TickManager } from '#framework/TickManager';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, type NcMessage, NcMessageSchema, type NsMessage, NsMessageSchema } from '#schema/pb';
import { ColyseusRequestSerialization } from './ColyseusRequestSerialization';
import { ColyseusResponseSerialization } from './ColyseusResponseSerialization';
import { deviceSeconds, newMessageId } from './envelope';
import { makeTicket } from './joinTicket';
import { type JoinRecord, type MatchmakingError, type RoomClient, type RoomLink, services } from './ports';
import { type RejoinRecord, RejoinStore } from './RejoinRecord';
import type { SingleRoomState } from './SingleRoomState';
import type { SocketConfig } from './SocketConfig';
import { ExceptionCode, SocketNumbers, socket } from './SocketDefines';
import { SocketRequest } from './SocketRequest';
import { SocketResponse } from './SocketResponse';
import { SocketSession } from './SocketSession';

const ROOM_NAME = 'SingleRoom';
const TAG = '[ColyseusSession]';
const MESSAGE_TYPE = 1;
/** The join type of an account that has a token. */
const TOKEN_JOIN_TYPE = 1;

/** Seconds by which the game's clock may differ from the server's between two requests. */
const MAX_CLOCK_DRIFT_SECONDS = 2;

const SEAT_GONE_CODES: readonly number[] = [
  EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID,
  EnErrorCode.CODE_MATCHMAKE_UNHANDLED,
  EnErrorCode.CODE_MATCHMAKE_EXPIRED,
];

/** The seat can never be taken again: restarted server, another page, or too late. */
export const isSeatGone = (error: MatchmakingError | undefined): boolean => SEAT_GONE_CODES.includes(error?.code ?? 0);

/** The session in the game server's room; keeps what it takes to come back after a drop or a restart of the game. */
export class ColyseusSession extends SocketSession {
  protected override reqSerialization = new ColyseusRequestSerialization();
  protected override rspSerialization = new ColyseusResponseSerialization();
  private room: RoomLink | undefined;
  private roomState: SingleRoomState | undefined;
  private stateListener: ((state: SingleRoomState) => void) | undefined;
  private readonly rejoin = new RejoinStore();
  /** Asks for a seat that has not come yet. */
  private joiningClient: RoomClient | undefined;
  /** Seconds that this device's clock is behind the server's, as far as that has mattered. */
  private clockLag = 0;

  constructor(config: SocketConfig) {
    super(config);
  }

  /** The last state that the room told, kept until a new room tells its own. */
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

  /** Another page of this browser has taken the seat. */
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

  /** One listener; told at once when a state is there. */
  onSessionStateChanged(listener: (state: SingleRoomState) => void): void {
    this.stateListener = listener;
    if (this.roomState) listener(this.roomState);
  }

  heartbeatRequest(): SocketRequest {
    return SocketRequest.create(EnMid.MID_UNKNOWN);
  }

  protected async onConnect(url: string, record: JoinRecord): Promise<boolean> {
    const options = this.joinOptions(record);
    socket.log(TAG, 'connect to room:', url, options);
    const entered =
      record.type === TOKEN_JOIN_TYPE
        ? this.joinByTicket(url, options)
        : this.openClient(url).create(ROOM_NAME, options);
    return this.waitForRoom(entered, SocketNumbers.CONNECT_TIMEOUT, ExceptionCode.CONNECT_FAILURE);
  }

  /** The server takes only fresh tickets, and tells its time to whoever brings an old one: clocks of devices are off. */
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

  protected async onReconnect(url: string): Promise<boolean> {
    socket.log(TAG, 'rejoin room:', url);
    const entered = this.openClient(url)
      .reconnect(this.reconnectToken)
      .catch((error: MatchmakingError) => {
        if (isSeatGone(error)) this.clearReconnectRoomInfo();
        throw error;
      });
    return this.waitForRoom(entered, SocketNumbers.RECONNECT_TIMEOUT, ExceptionCode.RECONNECT_FAILURE);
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
  }

  /** User id and token stay here: the ticket speaks for them. */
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
    if (!services.createRoomClient) throw new Error('No room client is connected to join a room with.');
    this.joiningClient = services.createRoomClient(url, ticket);
    return this.joiningClient;
  }

  /** Takes the room over when it comes in time; else nothing of the attempt goes on, here or on the line. */
  private waitForRoom(entered: Promise<RoomLink>, seconds: number, refusal: ExceptionCode): Promise<boolean> {
    return new Promise((resolve, reject) => {
      const stopTimer = ports.clock.after(seconds * 1000, () => {
        reject({ code: ExceptionCode.CONNECT_TIMEOUT, error: `connect ${seconds} seconds timeout` });
        this.joiningClient?.cancelJoin();
      });
      entered.then(
        (room) => {
          stopTimer();
          this.joiningClient = undefined;
          resolve(this.takeOver(room));
        },
        (error) => {
          stopTimer();
          reject({ code: refusal, error });
        },
      );
    });
  }

  private takeOver(room: RoomLink): boolean {
    this.room = room;
    if (!this.isRoomValid) return false;
    this.saveRoomInfo(recordOf(room));
    room.onStateChange((state) => this.changeState(state));
    room.onMessage((type, data) => this.receive(type, data));
    room.onLeave((code) => {
      socket.log(TAG, `room leave: ${code}.`);
      this.raise(ExceptionCode.LEAVE_ROOM, `room leave: ${code}.`, code);
    });
    room.onError((code, message) => {
      socket.log(TAG, `room error: ${code}, `, message);
      this.raise(ExceptionCode.CONNECT_ERROR, `room error: ${code}.`, code);
    });
    return true;
  }

  private raise(code: ExceptionCode, error: string, colyseusCode: number): void {
    this.exceptionHandler?.({ code, error, extInfo: { colyseusCode } });
  }

  private changeState(state: SingleRoomState): void {
    socket.log(TAG, 'on room state changed:', state);
    this.roomState = this.withToken(state);
    this.stateListener?.(this.roomState);
  }

  /** The server does not repeat the token to whoever came with it. */
  private withToken(state: SingleRoomState): SingleRoomState {
    const { player } = state;
    const uid = this.config.getParameter('uid');
    const token = this.config.getParameter('token');
    if (!player?.userInfo || player.userInfo.token || !token || player.userInfo.uid !== uid) return state;
    return { ...state, player: { ...player, userInfo: { ...player.userInfo, token: String(token) } } };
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
    // Energy and count-downs of a save are reckoned from the moment it loads, and a device that slept is hours behind.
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

/** The name of a message in the log. */
const getMessageName = (cmd: EnMid): string =>
  cmd === EnMid.MID_UNKNOWN ? 'HEARTBEAT' : (EnMid[cmd]?.replace('MID_', '') ?? String(cmd));
