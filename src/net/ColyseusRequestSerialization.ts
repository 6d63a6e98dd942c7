import { create, type Message } from '@bufbuild/protobuf';
import { Logger } from '#framework/Logger';
import { EnMid, type NcHead, NcHeadSchema, type NcMessage, NcMessageSchema } from '#schema/pb';
import { deviceSeconds, encodeMessage, makeBody, makeHead } from './envelope';
import { NetworkConverter } from './NetworkConverter';
import type { SocketConfig } from './SocketConfig';
import type { SocketRequest } from './SocketRequest';

/** All that a heartbeat tells of the client. */
const SHORT_HEAD = ['os', 'plat', 'vName'];

/** Builds what travels to the room, from the request as it is when it leaves. */
export class ColyseusRequestSerialization {
  serialize(config: SocketConfig, request: SocketRequest): NcMessage {
    if (!NetworkConverter.hasCmd(request.cmd)) {
      Logger.error(`Cmd ${request.cmd} doesn't exsits in enum.`);
      return create(NcMessageSchema);
    }
    return create(NcMessageSchema, {
      head: request.isSimple ? shortHead(config, request) : fullHead(config, request),
      body: makeBody(request.cmd, request.rawData && bytesOf(request.cmd, request.rawData)),
    });
  }
}

function shortHead({ parameters }: SocketConfig, { uuid }: SocketRequest): NcHead {
  const told = new Map([...parameters].filter(([name]) => SHORT_HEAD.includes(name)));
  const head = makeHead(EnMid.MID_UNKNOWN, told, uuid, 0);
  return create(NcHeadSchema, { os: head.os, plat: head.plat, vName: head.vName, msgId: uuid });
}

function fullHead({ parameters }: SocketConfig, request: SocketRequest): NcHead {
  if (request.cTime <= 0) request.cTime = deviceSeconds();
  return makeHead(request.cmd, parameters, request.uuid, request.cTime);
}

function bytesOf(cmd: EnMid, message: Message): Uint8Array | undefined {
  const encoded = encodeMessage(cmd, message);
  if ('bytes' in encoded) return encoded.bytes;
  Logger.error(encoded.problem, message);
  return undefined;
}
