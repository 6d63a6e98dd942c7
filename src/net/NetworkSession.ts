import { create, type Message, toBinary } from '@bufbuild/protobuf';
import { Logger } from '#framework/Logger';
import * as pb from '#schema/pb';
import { deviceSeconds, encodeMessage, makeBody, makeHead, newMessageId } from './envelope';
import { HttpPost } from './HttpPost';
import type { NetworkConfiguration } from './NetworkConfiguration';
import { NetworkConverter } from './NetworkConverter';
import { HTTPMethod } from './NetworkDefines';
import { NetworkRequest, type RequestCallback, type RoomChannel } from './NetworkRequest';

/** Makes every request of the game: over HTTP until the room login, through the room from then on. */
export class NetworkSession {
  /** New requests go through the room. */
  socketProxy = false;
  /** The way through the room, there from the set-up of its connection on. */
  room: RoomChannel | undefined;

  constructor(readonly configuration: NetworkConfiguration) {}

  /** A credential: only for signatures. */
  get token(): string {
    return String(this.configuration.getPararameter('token') ?? '');
  }

  /** From now on requests of both ways name this account and are signed with its token. */
  setAccount(uid: string, token: string): void {
    this.configuration.addParamerter('uid', uid).addParamerter('token', token);
    this.room?.config.setParameter('uid', uid).setParameter('token', token);
  }

  /** Makes a request, which the caller sends. One that cannot travel is made too, and fails when it is sent. */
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
   * Writes the request's message into its envelope again, which keeps its head; for messages changed after `POST`. The
   * room encodes a request anyway when it leaves.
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
