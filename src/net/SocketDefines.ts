import { Logger } from '#framework/host/Logger';

/** Timeouts in seconds, and limits. */
export const SocketNumbers = {
  /** Number of failed heartbeats in a row after which the connection counts as lost. */
  MAX_HEARTBEAT_FAILURE_COUNT: 2,
  CONNECT_TIMEOUT: 15,
  RECONNECT_TIMEOUT: 20,
  STATE_TIMEOUT: 10,
  DEFAULT_REQUEST_TIMEOUT: 15,
  /** Timeout of requests with `neverTimeout`. */
  PATIENT_REQUEST_TIMEOUT: 60,
  HEARTBEAT_TIMEOUT: 10,
  MAX_RECONNECT_COUNT: 3,
} as const;

/** Error codes of the connection. A `SocketError` can also contain an error code of the server (`EnErrorCode`). */
export enum ExceptionCode {
  NONE = 0,
  CONNECT_FAILURE = 10000,
  CONNECT_TIMEOUT = 10001,
  CONNECT_ERROR = 10002,
  RECONNECT_FAILURE = 10003,
  HEARTBEAT_ERROR = 10004,
  NETWORK_CHANGE = 10005,
  NETWORK_UNREACHABLE = 10006,
  SOCKET_CONNECTING = 20000,
  SOCKET_CLOSED = 20001,
  REQUEST_TIMEOUT = 20002,
  LEAVE_ROOM = 30000,
}

export enum NetworkStatus {
  None = 0,
  Unknown = 1,
  Wifi = 2,
  Cellular = 3,
}

export enum SocketState {
  Closed = 0,
  Connecting = 1,
  Connected = 2,
}

/** Error of the connection, or of a request through it. */
export interface SocketError {
  readonly code: number;
  /** Details of the error, such as a text, or the `MatchmakingError` of a refused login. */
  readonly error?: unknown;
  readonly extInfo?: { readonly colyseusCode: number };
  /** The error that has caused this one. */
  readonly origin?: SocketError;
}

export function toSocketError(reason: unknown, code = ExceptionCode.CONNECT_FAILURE): SocketError {
  const given = reason as Partial<SocketError> | undefined;
  if (typeof given === 'object' && typeof given.code === 'number' && !(reason instanceof Error)) {
    return given as SocketError;
  }
  return { code, error: reason };
}

export const socket = {
  reject: (code: number, error?: unknown): Promise<never> => Promise.reject({ code, error } satisfies SocketError),
  log: (tag: string, ...values: unknown[]): void => Logger.info(tag, ...values),
};
