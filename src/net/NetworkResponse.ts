import { fromBinary, type Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { EnErrorCode } from '#schema/apiMsg';
import type { EnMid, NsBody, NsMessage } from '#schema/pb';
import { NetworkConverter } from './NetworkConverter';
import { NetworkResponsePart } from './NetworkResponsePart';

/** A response or a push of the server, split into its messages. */
export class NetworkResponse {
  errorCode = EnErrorCode.CODE_SUCCESS;
  contents: NetworkResponsePart[] = [];
  /** Server time in seconds. */
  serverTime = 0;

  constructor(readonly rawResponseMessage: NsMessage) {
    this.serverTime = rawResponseMessage.sTime ?? 0;
  }

  /**
   * Reads the response to the request `cmd`. The server has refused the request if the response has only one body, with
   * the id `cmd` and an error code. This code is in `errCode` if the response comes from the server room, and in `code`
   * if it comes over HTTP.
   */
  static parseMessage(cmd: EnMid, message: NsMessage, useErrCode = false): NetworkResponse {
    const response = new NetworkResponse(message);
    const [body, more] = message.bodies;
    if (body && !more && body.mid === cmd) response.errorCode = (useErrCode ? body.errCode : body.code) ?? 0;
    if (response.isSuccess) response.contents = partsOf(message);
    return response;
  }

  /** Reads a message that answers no waiting request, such as a push. */
  static from(message: NsMessage): NetworkResponse {
    const response = new NetworkResponse(message);
    response.contents = partsOf(message);
    return response;
  }

  get hasContents(): boolean {
    return this.contents.length > 0;
  }

  get isSuccess(): boolean {
    return this.errorCode === EnErrorCode.CODE_SUCCESS;
  }

  /** Returns the parts with this message type or id, without removing them. */
  takeResponseParts<M extends Message>(key: GenMessage<M> | EnMid): NetworkResponsePart<M>[] {
    const wanted = (part: NetworkResponsePart): boolean =>
      typeof key === 'number' ? part.cmd === key : part.content.$typeName === key.typeName;
    return this.contents.filter(wanted) as NetworkResponsePart<M>[];
  }

  takeResponsePart<M extends Message>(key: GenMessage<M> | EnMid): NetworkResponsePart<M> | undefined {
    return this.takeResponseParts(key)[0];
  }

  anyResponsePart(): NetworkResponsePart | undefined {
    return this.contents[0];
  }

  errorMessage(): string {
    if (this.isSuccess) return '';
    return this.rawResponseMessage.bodies[0]?.errMsg || (EnErrorCode[this.errorCode] ?? String(this.errorCode));
  }

  description(): unknown[] {
    return this.contents.map((part) => part.toJSON());
  }

  forEach(visit: (part: NetworkResponsePart) => void): void {
    this.contents.forEach(visit);
  }
}

/** Returns the messages of a response or push, without those that this version of the game does not know. */
function partsOf(message: NsMessage): NetworkResponsePart[] {
  return message.bodies.flatMap((body) => partOf(body) ?? []);
}

function partOf({ mid, errCode, errMsg, body = new Uint8Array() }: NsBody): NetworkResponsePart | undefined {
  const schema = mid === undefined ? undefined : NetworkConverter.messageClassFrom(mid);
  if (!schema || mid === undefined) return undefined;
  return new NetworkResponsePart(errCode ?? EnErrorCode.CODE_SUCCESS, mid, fromBinary(schema, body), errMsg, body);
}
