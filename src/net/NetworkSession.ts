import { create, type Message, toBinary } from '@bufbuild/protobuf';
import { Logger } from '#framework/host/Logger';
import * as pb from '#schema/pb';
import { deviceSeconds, encodeMessage, makeBody, makeHead, newMessageId } from './envelope';
import { HttpPost } from './HttpPost';
import type { NetworkConfiguration } from './NetworkConfiguration';
import { NetworkConverter } from './NetworkConverter';
import { HTTPMethod } from './NetworkDefines';
import { NetworkRequest, type RequestCallback, type RoomChannel } from './NetworkRequest';

/**
 * Creates requests to the game server. They are sent over HTTP before the login and through the server room after it.
 */
export class NetworkSession {
  /** True if new requests are sent through the server room. */
  socketProxy = false;
  /** Connection to the server room. Set before the login. */
  room: RoomChannel | undefined;

  constructor(readonly configuration: NetworkConfiguration) {}

  /** Secret token of the account. Use it only for signatures. */
  get token(): string {
    return String(this.configuration.getPararameter('token') ?? '');
  }

  /** Uses this account for all later requests, over HTTP and through the server room. */
  setAccount(uid: string, token: string): void {
    this.configuration.addParamerter('uid', uid).addParamerter('token', token);
    this.room?.config.setParameter('uid', uid).setParameter('token', token);
  }

  /** Creates a request. The caller sends it. If the message is invalid, the request fails when it is sent. */
  POST(cmd: pb.EnMid, message?: Message, onComplete?: RequestCallback, onCancel?: () => void): NetworkRequest {
    if (!NetworkConverter.hasCmd(cmd)) {
      Logger.info(`Cmd ${cmd} doesn't exsits in enum.`);
      return NetworkRequest.invalid();
    }
    const encoded = message && encodeMessage(cmd, message);
    if (encoded && 'problem' in encoded) {
      Logger.error(encoded.problem, message);
      return NetworkRequest.invalid(cmd);
    }
    const request = new NetworkRequest(cmd, this);
    request.msgRawData = create(pb.NcMessageSchema, {
      head: makeHead(cmd, this.configuration.parameters, newMessageId(), deviceSeconds()),
      body: makeBody(cmd, encoded?.bytes),
    });
    request.data = toBinary(pb.NcMessageSchema, request.msgRawData);
    request.rawData = message;
    request.proxy = this.socketProxy;
    request.urlPath = this.configuration.baseURL;
    request.method = HTTPMethod.POST;
    request.attach(new HttpPost(this.configuration.timeout * 1000));
    request.setupCallbacks(onComplete, onCancel);
    return request;
  }

  /**
   * Call this after changing the message of a request. Encodes the message again if the request uses HTTP. Other
   * requests encode their message only when they are sent.
   */
  reencode(request: NetworkRequest | undefined): void {
    const message = request?.rawData;
    if (!request?.msgRawData || !message || request.proxy) return;
    if (!NetworkConverter.hasCmd(request.cmd)) {
      Logger.info(`Reencode cmd ${request.cmd} doesn't exsits in enum.`);
      return;
    }
    const encoded = encodeMessage(request.cmd, message);
    if ('problem' in encoded) {
      Logger.error(encoded.problem, message);
      return;
    }
    request.msgRawData.body = makeBody(request.cmd, encoded.bytes);
    request.data = toBinary(pb.NcMessageSchema, request.msgRawData);
  }
}
