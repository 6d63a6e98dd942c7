import type { Message } from '@bufbuild/protobuf';
import { lastValueFrom } from 'rxjs';
import { Logger } from '#framework/host/Logger';
import type { EnMid, NcMessage } from '#schema/pb';
import type { NetworkResponse } from './NetworkResponse';
import type { NetworkResponsePart } from './NetworkResponsePart';
import type { JoinRecord } from './ports';
import type { SocketConfig } from './SocketConfig';
import { ExceptionCode, type SocketError, SocketState, socket, toSocketError } from './SocketDefines';
import { SocketRequest } from './SocketRequest';
import type { SocketResponse } from './SocketResponse';

/** A message from the server for which no request is waiting. */
export interface Broadcast {
  readonly cmd: EnMid;
  readonly response: NetworkResponsePart;
}

const TAG = '[SocketSession]';

/**
 * Base class for a connection to a server room. Holds the requests that are not sent yet and those without a response.
 */
export abstract class SocketSession {
  exceptionHandler: ((error: SocketError) => void) | undefined;
  broadcastReceiver: ((broadcast: Broadcast) => void) | undefined;
  protected reqSerialization: { serialize(config: SocketConfig, request: SocketRequest): NcMessage } | undefined;
  protected rspSerialization:
    | { serialize(request: SocketRequest, response: NetworkResponse): SocketResponse }
    | undefined;
  protected readonly workingRequests = new Map<string, SocketRequest>();
  private readonly waitingRequests = new Map<string, SocketRequest>();
  private state_ = SocketState.Closed;
  private paused = false;
  /** True from the call of `allowSaves` until the next attempt to connect. */
  private canSendSaves = false;
  /** Counts attempts to connect. `close` also increases it, so that a stopped attempt cannot change the state. */
  private attempt = 0;

  constructor(readonly config: SocketConfig) {}

  protected abstract onConnect(url: string, record: JoinRecord): Promise<boolean>;
  protected abstract onReconnect(url: string, record: JoinRecord): Promise<boolean>;
  protected abstract onSend(request: SocketRequest, message: NcMessage | undefined): void;
  protected abstract onClose(leave: boolean): void;
  abstract heartbeatRequest(): SocketRequest;

  get status(): SocketState {
    return this.state_;
  }

  get isClosed(): boolean {
    return this.state_ === SocketState.Closed;
  }

  get isConnecting(): boolean {
    return this.state_ === SocketState.Connecting;
  }

  get isConnected(): boolean {
    return this.state_ === SocketState.Connected;
  }

  get isPaused(): boolean {
    return this.paused;
  }

  /** Returns true if this call has opened the connection. */
  async connect(record: JoinRecord): Promise<boolean> {
    if (!this.isClosed) {
      socket.log(TAG, this.isConnecting ? 'already connecting.' : 'already connected.');
      return false;
    }
    this.state_ = SocketState.Connecting;
    this.canSendSaves = false;
    const attempt = ++this.attempt;
    try {
      const { url } = this.config;
      const usable = await (record.reconnect ? this.onReconnect(url, record) : this.onConnect(url, record));
      if (attempt !== this.attempt) return false;
      socket.log(TAG, `connect success: ${usable}.`);
      if (usable) this.state_ = SocketState.Connected;
      else this.failConnect();
      return usable;
    } catch (reason) {
      const error = toSocketError(reason);
      Logger.error(`${TAG} connect error:`, error.error);
      if (attempt === this.attempt) this.failConnect();
      throw error;
    }
  }

  createRequest(cmd: EnMid, message?: Message): SocketRequest {
    return SocketRequest.create(cmd, message);
  }

  /**
   * Sends the request, or keeps it waiting, for example while the connection is being opened. Rejects if the request
   * fails, and at once if the connection is closed.
   */
  send(request: SocketRequest | undefined): Promise<SocketResponse> {
    if (!request?.socketSignal) {
      socket.log(TAG, 'send error: invalid request.');
      return Promise.reject('Invalid request.');
    }
    const reply = lastValueFrom(request.socketSignal);
    if (this.isClosed) {
      socket.log(TAG, 'send error: socket closed.');
      this.onRequsetFailure(request, { code: ExceptionCode.SOCKET_CLOSED, error: 'socket closed' });
    } else if (this.isConnecting) {
      socket.log(TAG, 'send error: socket connecting.');
      if (request.failureIfSocketIsConnecting) {
        this.onRequsetFailure(request, { code: ExceptionCode.SOCKET_CONNECTING, error: 'socket connecting' });
      } else this.waitingRequests.set(request.uuid, request);
    } else if (this.mustWaitForComparison(request) || (this.paused && !request.passThroughIfSessionPause)) {
      this.waitingRequests.set(request.uuid, request);
    } else this.transport(request);
    return reply;
  }

  /** True until `allowSaves` allows requests that include the save. */
  get blocksSaves(): boolean {
    return !this.canSendSaves;
  }

  /**
   * Allows requests that include the save. Call this after fetching the server save. Otherwise an old save could
   * replace progress from another device.
   */
  allowSaves(): void {
    this.canSendSaves = true;
    if (this.isConnected) this.slopWaitingRequests();
  }

  /**
   * Closes the connection. Requests without a response fail. Requests that were not sent yet wait for the next
   * connection.
   */
  close(leave = false): void {
    socket.log(TAG, 'close.');
    this.state_ = SocketState.Closed;
    this.attempt++;
    this.onClose(leave);
    this.failAll(this.workingRequests);
  }

  /** Rejects all requests that were not sent yet. */
  rejectWaitingRequests(): void {
    this.failAll(this.waitingRequests);
  }

  pause(): void {
    Logger.warn(`${TAG} pause.`);
    this.paused = true;
  }

  /** Ends the pause. If the connection is open, sends the waiting requests. */
  resume(): void {
    Logger.warn(`${TAG} resume.`);
    this.paused = false;
    if (this.isConnected) this.slopWaitingRequests();
  }

  /** Sends the waiting requests. Those that include the save continue to wait until `allowSaves` is called. */
  slopWaitingRequests(): void {
    const requests = [...this.waitingRequests.values()].filter((request) => !this.mustWaitForComparison(request));
    for (const { uuid } of requests) this.waitingRequests.delete(uuid);
    for (const request of requests) this.transport(request);
  }

  onRequestSuccess(request: SocketRequest, response: NetworkResponse): void {
    this.finish(request);
    request.response = this.rspSerialization?.serialize(request, response);
    if (request.response) request.socketSignal.next(request.response);
    request.socketSignal.complete();
  }

  onRequsetFailure(request: SocketRequest, error: SocketError): void {
    this.finish(request);
    request.error = error;
    request.socketSignal.error(error);
  }

  private mustWaitForComparison(request: SocketRequest): boolean {
    return this.blocksSaves && request.carriesSave;
  }

  private transport(request: SocketRequest): void {
    this.workingRequests.set(request.uuid, request);
    request.scheduleTimeout(() =>
      this.onRequsetFailure(request, { code: ExceptionCode.REQUEST_TIMEOUT, error: 'request timeout' }),
    );
    try {
      request.beforeSending?.();
      this.onSend(request, this.reqSerialization?.serialize(this.config, request));
    } catch (error) {
      Logger.error(`${TAG} request ${request.uuid} could not be sent.`, error);
      this.onRequsetFailure(request, { code: ExceptionCode.SOCKET_CLOSED, error: String(error) });
    }
  }

  private finish(request: SocketRequest): void {
    request.markComplete();
    request.cancelTimeout();
    this.workingRequests.delete(request.uuid);
  }

  private failConnect(): void {
    this.state_ = SocketState.Closed;
    this.failAll(this.waitingRequests);
  }

  private failAll(requests: Map<string, SocketRequest>): void {
    const failed = [...requests.values()];
    requests.clear();
    for (const request of failed) {
      this.onRequsetFailure(request, { code: ExceptionCode.SOCKET_CLOSED, error: 'socket closed' });
    }
  }
}
