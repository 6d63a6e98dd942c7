import type { Message } from '@bufbuild/protobuf';
import { AsyncSubject } from 'rxjs';
import { ports } from '#framework/ports';
import { EnMid } from '#schema/pb';
import { newMessageId } from './envelope';
import { type SocketError, SocketNumbers, socket } from './SocketDefines';
import type { SocketResponse } from './SocketResponse';

/** One request through the room, from its making to its reply. */
export class SocketRequest {
  /** The reply carries it back. */
  uuid = newMessageId();
  /** Seconds; filled when the request leaves. */
  cTime = 0;
  cmd = EnMid.MID_UNKNOWN;
  /** Encoded when the request leaves. */
  rawData: Message | undefined;
  /** Completes the message in that very moment; called only then. */
  beforeSending: (() => void) | undefined;
  response: SocketResponse | undefined;
  error: SocketError | undefined;
  /** Gives the reply, or the failure, also to who comes late. */
  readonly socketSignal = new AsyncSubject<SocketResponse>();
  failureIfSocketIsConnecting = false;
  /** Leaves also while the game is in the background. */
  passThroughIfSessionPause = false;
  neverTimeout = false;
  /** Travels with a short head. */
  isSimple = false;
  /** Seconds. */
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

  /** True if the player's save goes with the request: only such requests are completed as they leave. */
  get carriesSave(): boolean {
    return this.beforeSending !== undefined;
  }

  markComplete(): void {
    this.isComplete = true;
  }
}
