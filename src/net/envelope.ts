import type { Message } from '@bufbuild/protobuf';
import { ports } from '#framework/host/ports';
import { md5 } from '#framework/utils/md5';
import { encode, make, verify } from '#schema/codec';
import * as pb from '#schema/pb';
import { NetworkConverter } from './NetworkConverter';

/** Requests that need no account. */
const UNSIGNED_REQUESTS: readonly pb.EnMid[] = [pb.EnMid.MID_NC_GAME_CONFIG, pb.EnMid.MID_NC_GAME_VERSION_CONFIG];

/** Returns a random id of five hexadecimal digits. The response to a message has the same id. */
export const newMessageId = (): string =>
  Math.floor(Math.random() * 0x100000)
    .toString(16)
    .padStart(5, '0');

export const deviceSeconds = (): number => Math.floor(ports.clock.now() / 1000);

/** Creates the head of a request. It is signed if the player has an account and the request needs one. */
export function makeHead(
  cmd: pb.EnMid,
  parameters: ReadonlyMap<string, unknown>,
  msgId: string,
  cTime: number,
): pb.NcHead {
  const known = [...parameters].filter(([name]) => name in pb.NcHeadSchema.field);
  const head = make(pb.NcHeadSchema, { ...Object.fromEntries(known), cTime, msgId });
  const uid = parameters.get('uid');
  const token = parameters.get('token');
  if (uid && token && !UNSIGNED_REQUESTS.includes(cmd)) head.sign = md5(`${cTime}${uid}${msgId}${token}`);
  return head;
}

export type Encoded = { readonly bytes: Uint8Array } | { readonly problem: string };

/** Encodes a message with the type that belongs to `cmd`. Returns a `problem` if the message does not match it. */
export function encodeMessage(cmd: pb.EnMid, message: Message): Encoded {
  const schema = NetworkConverter.messageClassFrom(cmd);
  if (!schema) return { problem: `Cmd ${cmd} has no match pb message class.` };
  const problem = verify(schema, message);
  if (problem) return { problem: `Message class ${pb.EnMid[cmd]?.replace('MID_', '')} verify failed: ${problem}` };
  return { bytes: encode(schema, message) };
}

export function makeBody(cmd: pb.EnMid, bytes?: Uint8Array): pb.NcBody {
  return make(pb.NcBodySchema, { mid: cmd, body: bytes });
}
