/*
 * Wraps one `NetworkResponse` and copies nothing: each getter reads the wrapped object again, so a
 * later change to it shows here too.
 */
import type { EnErrorCode } from '#schema/apiMsg';
import type { NetworkResponse } from './NetworkResponse';

/** Response to a `SocketRequest`. Despite its name, `HTTPResponse` comes from the server room. */
export class SocketResponse {
  constructor(readonly HTTPResponse: NetworkResponse) {}

  static from(response: NetworkResponse): SocketResponse {
    return new SocketResponse(response);
  }

  get uuid(): string {
    return this.HTTPResponse.rawResponseMessage.msgId;
  }

  get code(): EnErrorCode {
    return this.HTTPResponse.errorCode;
  }

  get isSuccess(): boolean {
    return this.HTTPResponse.isSuccess;
  }

  get serverMessage(): string {
    return this.HTTPResponse.errorMessage();
  }

  /**
   * Depends on the message id alone, so a failed response can be a broadcast too.
   */
  get isBroadcast(): boolean {
    return this.uuid === '';
  }
}
