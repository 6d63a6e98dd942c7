import { create, type Message } from '@bufbuild/protobuf';
import { Logger } from '#framework/host/Logger';
import { make } from '#schema/codec';
import { type EnMid, type NcHead, NcHeadSchema, type NcMessage, NcMessageSchema } from '#schema/pb';
import { deviceSeconds, encodeMessage, makeBody, makeHead } from './envelope';
import { NetworkConverter } from './NetworkConverter';
import type { SocketConfig } from './SocketConfig';
import type { SocketRequest } from './SocketRequest';

/** Short requests, such as heartbeats, send only these parameters in their head. See `isSimple`. */
const SHORT_HEAD_FIELDS = ['os', 'plat', 'vName'];

/** Encodes requests for the server room. */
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
  const fields = [...parameters].filter(([name]) => SHORT_HEAD_FIELDS.includes(name));
  return make(NcHeadSchema, { ...Object.fromEntries(fields), msgId: uuid });
}

function fullHead({ parameters }: SocketConfig, request: SocketRequest): NcHead {
  if (request.cTime <= 0) request.cTime = deviceSeconds();
  return makeHead(request.cmd, parameters, request.uuid, request.cTime);
}

/** Encodes the message of a request. Throws if this fails, so that the request is not sent without its message. */
function bytesOf(cmd: EnMid, message: Message): Uint8Array {
  const encoded = encodeMessage(cmd, message);
  if ('problem' in encoded) throw new Error(encoded.problem);
  return encoded.bytes;
}
