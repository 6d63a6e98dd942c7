import type { Message } from '@bufbuild/protobuf';
import { AsyncSubject } from 'rxjs';
import { ports } from '#framework/host/ports';
import { EnMid } from '#schema/pb';
import { newMessageId } from './envelope';
import { type SocketError, SocketNumbers, socket } from './SocketDefines';
import type { SocketResponse } from './SocketResponse';

/** One request through the server room, with its response. */
export class SocketRequest {
  /** Message id. The response has the same one. */
  uuid = newMessageId();
  /**
   * Unix time of the request in seconds. If it is 0, the time of sending is used. Requests with `isSimple` are sent
   * without a time.
   */
  cTime = 0;
  cmd = EnMid.MID_UNKNOWN;
  /** Message of the request. It is encoded when the request is sent, so it can change until then. */
  rawData: Message | undefined;
  /** Called directly before the request is sent, to add the save to the message. */
  beforeSending: (() => void) | undefined;
  response: SocketResponse | undefined;
  error: SocketError | undefined;
  /** Emits the response or the error, also to subscribers that come later. */
  readonly socketSignal = new AsyncSubject<SocketResponse>();
  failureIfSocketIsConnecting = false;
  /** True if the request is also sent while the game is in the background. */
  passThroughIfSessionPause = false;
  /** True for a timeout of 60 seconds instead of `timeout`. */
  neverTimeout = false;
  /** True if only a few head fields are sent, as for heartbeats. */
  isSimple = false;
  /** Timeout in seconds, unless `neverTimeout` is set. */
  timeout: number = SocketNumbers.DEFAULT_REQUEST_TIMEOUT;
  isComplete = false;
  private stopTimer: (() => void) | undefined;

  static create(cmd: EnMid, message?: Message): SocketRequest {
    const request = new SocketRequest();
    request.cmd = cmd;
    request.rawData = message;
    return request;
  }

  scheduleTimeout(fn: () => void): void {
    this.cancelTimeout();
    const seconds = this.neverTimeout ? SocketNumbers.PATIENT_REQUEST_TIMEOUT : this.timeout;
    this.stopTimer = ports.clock.after(seconds * 1000, () => {
      if (this.isComplete) return;
      socket.log(`[SocketRequest] ${this.uuid}:`, 'request timeout');
      fn();
    });
  }

  cancelTimeout(): void {
    this.stopTimer?.();
    this.stopTimer = undefined;
  }

  get carriesSave(): boolean {
    return this.beforeSending !== undefined;
  }

  markComplete(): void {
    this.isComplete = true;
  }
}
