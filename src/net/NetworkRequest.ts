import { fromBinary, type Message } from '@bufbuild/protobuf';
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';
import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import * as pb from '#schema/pb';
import type { HttpPost } from './HttpPost';
import type { HookClass } from './hooks/Interpolator';
import { HTTPMethod, HTTPResult } from './NetworkDefines';
import { NetworkError } from './NetworkError';
import { NetworkResponse } from './NetworkResponse';
import { isReplyValid } from './replyCheck';
import type { SocketConfig } from './SocketConfig';
import type { SocketRequest } from './SocketRequest';
import type { SocketResponse } from './SocketResponse';

export type RequestCallback = (success: boolean, response?: NetworkResponse, error?: Error) => void;

/** Data of the `NetworkSession` that a request needs. */
export interface RequestSession {
  readonly token: string;
  readonly room: RoomChannel | undefined;
}

/** Sends requests through the server room. */
export interface RoomChannel {
  readonly config: SocketConfig;
  createRequest(cmd: pb.EnMid, message?: Message): SocketRequest;
  send(request: SocketRequest): Promise<SocketResponse>;
}

/** One request to the game server, sent over HTTP or through the server room. `NetworkSession.POST` creates it. */
export class NetworkRequest {
  /** Hooks that run for each valid response, before the caller of `sendAsync` gets it. */
  private static readonly hooks: HookClass[] = [];

  data = new Uint8Array();
  rawData: Message | undefined;
  msgRawData: pb.NcMessage | undefined;
  /** True if the request is sent through the server room, false for HTTP. */
  proxy = false;
  method = HTTPMethod.GET;
  urlPath = '';
  result = HTTPResult.Undefined;
  response: NetworkResponse | undefined;
  error: Error | undefined;
  /** True for a timeout of 60 seconds. Applies only to requests through the server room. */
  neverTimeout = false;
  /** True if a request through the server room is also sent while the game is in the background. */
  passesPause = false;
  /** True if the response was lost, and the server has received the save in the request and changed it. */
  hasChangedSave = false;
  /** Called directly before the request is sent, for example to add the save to its message. */
  beforeSending: (() => void) | undefined;
  private onComplete: RequestCallback | undefined;
  private onCancel: (() => void) | undefined;
  private http: HttpPost | undefined;

  constructor(
    readonly cmd: pb.EnMid,
    private readonly session?: RequestSession,
  ) {}

  static invalid(cmd: pb.EnMid = pb.EnMid.MID_UNKNOWN): NetworkRequest {
    const request = new NetworkRequest(cmd);
    request.hasInvalidMessage = true;
    return request;
  }

  static registerInterpolator(hook: HookClass): void {
    if (!NetworkRequest.hooks.includes(hook)) NetworkRequest.hooks.push(hook);
  }

  static unregisterInterpolator(hook: HookClass): void {
    const index = NetworkRequest.hooks.indexOf(hook);
    if (index >= 0) NetworkRequest.hooks.splice(index, 1);
  }

  private hasInvalidMessage = false;

  get isNotValid(): boolean {
    return this.hasInvalidMessage || this.cmd === pb.EnMid.MID_UNKNOWN;
  }

  get isSuccess(): boolean {
    return this.result === HTTPResult.Success;
  }

  get name(): string {
    return pb.EnMid[this.cmd] ?? String(this.cmd);
  }

  get methodText(): string {
    return this.proxy ? 'Socket' : (HTTPMethod[this.method] ?? '');
  }

  getRawData(): Message | undefined {
    return this.rawData;
  }

  attach(http: HttpPost): void {
    this.http = http;
  }

  setupCallbacks(onComplete?: RequestCallback, onCancel?: () => void): void {
    this.onComplete = onComplete ?? this.onComplete;
    this.onCancel = onCancel ?? this.onCancel;
  }

  send(onComplete?: RequestCallback, onCancel?: () => void): void {
    this.setupCallbacks(onComplete, onCancel);
    if (this.isNotValid) this.fail(NetworkError.RequestInvalid);
    else if (!this.http) this.fail(NetworkError.RequestNotConfigured);
    else if (this.proxy) void this.sendThroughRoom();
    else void this.sendByHttp(this.http);
  }

  /** Sends the request. Resolves after the hooks have run. Rejects if the request fails or is cancelled. */
  sendAsync(): Promise<this> {
    if (this.onComplete) Logger.warn('[complete callback] has been set, it will be ignored.');
    return new Promise((resolve, reject) => {
      this.send(
        (success, _response, error) => (success && !error ? resolve(this) : reject(error)),
        () => reject(PromiseError.errorWith('Request cancelled.')),
      );
    });
  }

  cancel(): void {
    if (this.result !== HTTPResult.Undefined) return;
    this.result = HTTPResult.Cancel;
    this.http?.abort();
    this.onCancel?.();
  }

  private async sendByHttp(http: HttpPost): Promise<void> {
    let reply: pb.NsMessage;
    try {
      this.beforeSending?.();
      Logger.info(`[${this.methodText} Request ${this.name}]: `, { head: this.msgRawData?.head, body: this.rawData });
      const text = await http.send(this.urlPath, base64Encode(this.data));
      reply = decodeReply(text);
      this.response = NetworkResponse.parseMessage(this.cmd, reply);
    } catch (error) {
      this.fail(error instanceof NetworkError ? error : NetworkError.ResponseNotValid(error));
      return;
    }
    Logger.info(`[${this.methodText} Response ${this.name}]: `, this.response.description());
    // A response with a wrong id or signature fails the request, and no hook runs.
    const valid = isReplyValid(this.cmd, reply, this.msgRawData?.head, this.session?.token ?? '');
    if (valid && this.response.isSuccess) this.succeed(this.response);
    else this.fail(NetworkError.ResponseServerError(`[${this.name} Error]: ${this.response.errorMessage()}`));
    if (valid) this.runHooks();
  }

  private async sendThroughRoom(): Promise<void> {
    const room = this.session?.room;
    if (!room) {
      this.fail(NetworkError.RequestNotConfigured);
      return;
    }
    const request = room.createRequest(this.cmd, this.rawData);
    request.neverTimeout = this.neverTimeout;
    request.passThroughIfSessionPause = this.passesPause;
    request.beforeSending = this.beforeSending;
    request.uuid = this.msgRawData?.head?.msgId ?? request.uuid;
    request.cTime = this.msgRawData?.head?.cTime ?? 0;
    try {
      const { HTTPResponse } = await room.send(request);
      this.response = HTTPResponse;
      this.succeed(HTTPResponse);
      this.runHooks();
    } catch (error) {
      this.response = request.response?.HTTPResponse;
      this.runHooks();
      this.fail(NetworkError.ResponseServerError(`[${this.name} Error]: ${failureText(error)}`));
    }
  }

  private succeed(response: NetworkResponse | undefined): void {
    if (this.result !== HTTPResult.Undefined) return;
    this.result = HTTPResult.Success;
    this.response = response;
    this.onComplete?.(true, response);
  }

  private fail(error: Error): void {
    if (this.result !== HTTPResult.Undefined) return;
    this.result = HTTPResult.Failure;
    this.error = error;
    this.onComplete?.(false, undefined, error);
  }

  private runHooks(): void {
    for (const Hook of NetworkRequest.hooks) {
      if (!Hook.canInitWithRequest(this)) continue;
      try {
        new Hook(this).execute();
      } catch (error) {
        Logger.error(`A hook failed on the reply to ${this.name}.`, error);
      }
    }
  }
}

/** Decodes a response of the game server. Throws if the text has another format. */
export const decodeReply = (text: string): pb.NsMessage => fromBinary(pb.NsMessageSchema, base64Decode(text));

function failureText(error: unknown): string {
  return error instanceof Error ? error.message : JSON.stringify(error);
}
